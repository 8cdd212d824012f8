#pragma once

#include <vector>

namespace Zedoza::Game {

// What the game would send to a sound card, as fast as a test listens.
class Speaker {
public:
    Speaker();
    ~Speaker();

    std::vector<float> Listen(double seconds);  // samples from -1 to 1
    float Loudness(double seconds);             // of the loudest sample

    static constexpr int SamplesPerSecond = 22050;
};

}
