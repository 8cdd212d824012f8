/*
 * Two small generators of 64-bit pseudo-random numbers, the first of which spreads a short seed
 * over the state of the second. Each draw advances the state, so the same seed and the same order
 * of calls repeat the same numbers. The 32-bit draw takes a full 64-bit step and keeps the low
 * half.
 */
#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <stdexcept>

namespace Zedoza {

class SplitMix64 {
public:
    explicit SplitMix64(std::uint64_t seed = 0) : state_(seed) {}

    std::uint32_t Generate() { return static_cast<std::uint32_t>(Generate64()); }
    std::uint64_t Generate64() {
        std::uint64_t mixed = state_ += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return mixed ^ (mixed >> 31);
    }

private:
    std::uint64_t state_;
};

// xoroshiro128+ with the constants 55, 14, 36.
class Xoro128 {
public:
    Xoro128() = default;
    // SplitMix64 never gives the same number twice in a row, so no seed leads to the forbidden
    // state of two zeros.
    explicit Xoro128(std::uint32_t seed) {
        SplitMix64 seeds(seed);
        state_[0] = seeds.Generate64();
        state_[1] = seeds.Generate64();
    }
    Xoro128(std::uint64_t seed0, std::uint64_t seed1) : state_{seed0, seed1} {
        if (seed0 == 0 && seed1 == 0) throw std::invalid_argument("Seed values cannot be both zero");
    }

    std::uint32_t Generate() { return static_cast<std::uint32_t>(Generate64()); }
    std::uint64_t Generate64() {
        const std::uint64_t result = state_[0] + state_[1];
        const std::uint64_t mixed = state_[0] ^ state_[1];
        state_ = {std::rotl(state_[0], 55) ^ mixed ^ (mixed << 14), std::rotl(mixed, 36)};
        return result;
    }

    // Advances by 2^64 steps, so that generators made from one seed never overlap.
    // Waits for streams that run side by side.
    void Jump() {
        std::array<std::uint64_t, 2> jumped{};
        for (const std::uint64_t word : JumpWords) {
            for (int bit = 0; bit < 64; ++bit) {
                // Gathers by XOR the states at the steps whose bit is set. The step below happens
                // for every bit, or bits and states would fall out of line.
                if (word >> bit & 1) jumped = {jumped[0] ^ state_[0], jumped[1] ^ state_[1]};
                Generate64();
            }
        }
        state_ = jumped;
    }

private:
    static constexpr std::array<std::uint64_t, 2> JumpWords{0xBEAC0467EBA5FACB, 0xD86B048B86AA9922};

    std::array<std::uint64_t, 2> state_ = JumpWords;
};

}
