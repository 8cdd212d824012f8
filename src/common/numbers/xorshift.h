#pragma once

#include <cstdint>
#include <stdexcept>

namespace Zedoza {

// Marsaglia's 32-bit generator, the same on every device. Its last answer is its whole state: a generator
// made with it goes on with the same sequence, which is how the player's random streams are saved.
class Xorshift {
public:
    static constexpr std::uint32_t DefaultSeed = 2'463'534'242;

    Xorshift() = default;
    explicit Xorshift(std::uint32_t seed) { Init(seed); }

    void Init(std::uint32_t seed) {
        if (seed == 0) throw std::invalid_argument("RNG seed may not be all zero");
        state_ = seed;
    }

    std::uint32_t Generate() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return state_;
    }

private:
    std::uint32_t state_ = DefaultSeed;
};

}
