#pragma once

#include <cstddef>

namespace Zedoza::Game {

// One forward or back in a ring of that many; 0 in an empty one.
constexpr int SteppedIndex(int index, int step, std::size_t count) {
    const int size = static_cast<int>(count);
    return size == 0 ? 0 : (index + step + size) % size;
}

}
