#pragma once

#include <cstddef>
#include <utility>

namespace Zedoza::Game {

// A desktop form lives as long as the program, so what it remembers of its calls needs an end.
template <class List>
void KeepLatest(List& list, typename List::value_type entry, std::size_t most = 1000) {
    if (list.size() >= most) list.erase(list.begin());
    list.push_back(std::move(entry));
}

}
