/*
 * Draws repeatable numbers from named streams whose states live in the player's record. A roll
 * moves its stream one step on, stores that state and maps it into the range, so the order of
 * calls decides the results.
 */
#include "player/random_manager.h"

#include <cstdlib>
#include <string>

#include "common/numbers/xorshift.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// The generator's answer is its whole state. 0 is no state; only a damaged record has it.
std::uint32_t Next(std::uint32_t state) { return Xorshift(state ? state : Xorshift::DefaultSeed).Generate(); }

std::int32_t Roll(std::uint32_t draw, std::int64_t min, std::int64_t end) {
    if (end <= min) return static_cast<std::int32_t>(min);
    // The remainder keeps the draw's sign, hence the absolute value: -7 over a range of 5 gives
    // -2, then 2.
    const std::int64_t signedDraw = static_cast<std::int32_t>(draw);
    return static_cast<std::int32_t>(min + std::abs(signedDraw % (end - min)));
}

}

std::uint32_t RandomManager::Draw(std::string_view stream) {
    auto& states = *record_.mutable_rng_state();
    const auto [entry, isNew] = states.insert({std::string(stream), 0});
    if (isNew) {
        // Moving the global seed on first gives the next new stream a different start.
        record_.set_global_rng_seed(Next(record_.global_rng_seed()));
        entry->second = record_.global_rng_seed() + 1;
    }
    return entry->second = Next(entry->second);
}

std::int32_t RandomManager::RollExclusive(std::string_view stream, std::int32_t min, std::int32_t max) {
    return Roll(Draw(stream), min, max);
}

std::int32_t RandomManager::RollInclusive(std::string_view stream, std::int32_t min, std::int32_t max) {
    // Widened before adding, as max + 1 could overflow 32 bits.
    return Roll(Draw(stream), min, std::int64_t{max} + 1);
}

}
