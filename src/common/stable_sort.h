#pragma once

#include <algorithm>
#include <functional>

namespace Zedoza {

// For short lists, in place of std::ranges::stable_sort: libstdc++ 12 builds that on a deprecated function,
// which clang 19 reports.
template <class List, class Order = std::ranges::less, class Key = std::identity>
void StableSort(List& list, Order order = {}, Key key = {}) {
    for (auto next = list.begin(); next != list.end(); ++next)
        std::rotate(std::ranges::upper_bound(list.begin(), next, std::invoke(key, *next), order, key), next,
                    next + 1);
}

}
