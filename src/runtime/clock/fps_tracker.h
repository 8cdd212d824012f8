#pragma once

#include <limits>

namespace Zedoza::Game {

// Measures the frame rate and reports each minute's average and minimum.
class FPSTracker {
public:
    void Update();  // every frame
    void OnResume() { framesSinceRefresh_ = -1; }  // an absence says nothing about the frame rate

private:
    void TakeSample(float framesPerSecond);
    void ReportMinute();

    // Both in seconds since start.
    double lastRefresh_ = 0;
    double minuteStart_ = 0;
    int framesSinceRefresh_ = -1;  // the first frame, also after an absence, only starts the clock

    float minuteAccum_ = 0;
    int minuteAccumSamples_ = 0;
    float minuteMinimum_ = std::numeric_limits<float>::max();
};

}
