#pragma once

#include <cstdint>
#include <random>
#include <utility>

namespace Zedoza {

// Draws size - 1 times; roll(n) answers a number from 0 to n - 1. An order that becomes part of the saved
// game rolls on one of the player's random streams.
template <class List, class Roll>
void ShuffleWith(List& list, Roll roll) {
    for (std::int32_t count = std::ssize(list); count > 1; --count) {
        const std::int32_t chosen = roll(count);
        std::swap(list[chosen], list[count - 1]);
    }
}

template <class List>
void Shuffle(List& list, std::mt19937& generator) {
    ShuffleWith(list,
                [&](std::uint64_t count) { return static_cast<std::int32_t>(generator() * count >> 32); });
}

// For presentation only.
template <class List>
void Shuffle(List& list) {
    static std::mt19937 generator{std::random_device{}()};
    Shuffle(list, generator);
}

// Waits for a presentation that must repeat itself.
template <class List>
void ShuffleSeeded(List& list, std::uint32_t seed) {
    std::mt19937 generator(seed);
    Shuffle(list, generator);
}

}
