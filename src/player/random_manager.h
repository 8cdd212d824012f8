#pragma once

#include <cstdint>
#include <string_view>

#include "common/numbers/shuffle.h"

namespace schema {
class Player;
}

namespace Zedoza::Game {

// The player's named random streams. They go on where they were saved, so a reload draws the same again.
class RandomManager {
public:
    static constexpr std::string_view Default = "Default";
    static constexpr std::string_view LootTables = "LootTables";
    static constexpr std::string_view ListShuffle = "ListShuffle";

    explicit RandomManager(schema::Player& record) : record_(record) {}

    // From min up to, but without, max; min when nothing lies between.
    std::int32_t RollExclusive(std::string_view stream, std::int32_t min, std::int32_t max);
    std::int32_t RollExclusive(std::int32_t min, std::int32_t max) {
        return RollExclusive(Default, min, max);
    }
    std::int32_t RollInclusive(std::string_view stream, std::int32_t min, std::int32_t max);
    std::int32_t RollInclusive(std::int32_t min, std::int32_t max) {
        return RollInclusive(Default, min, max);
    }

    // For an order that becomes part of the saved game.
    template <class List>
    void Shuffle(List& list) {
        ShuffleWith(list, [this](std::int32_t count) { return RollExclusive(ListShuffle, 0, count); });
    }

private:
    std::uint32_t Draw(std::string_view stream);

    schema::Player& record_;
};

}
