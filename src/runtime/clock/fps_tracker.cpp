/*
 * Counts frames over windows of just over a quarter second and turns each window into a rate. The
 * rates feed a running sum and minimum, which are reported and cleared about once a minute.
 */
#include "runtime/clock/fps_tracker.h"

#include <algorithm>

#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

constexpr double RefreshSeconds = 0.25;
constexpr double ReportSeconds = 60;

void FPSTracker::Update() {
    const double now = RealTime();
    // From -1 the first frame gives 0 and only sets the window's start; later windows begin at 0,
    // so their first frame gives 1.
    if (++framesSinceRefresh_ == 0) lastRefresh_ = now;
    if (minuteAccumSamples_ == 0 && framesSinceRefresh_ == 0) minuteStart_ = now;

    const double elapsed = now - lastRefresh_;
    if (elapsed <= RefreshSeconds) return;
    // 16 frames in 0.26 s give about 61.5.
    TakeSample(static_cast<float>(framesSinceRefresh_ / elapsed));
    lastRefresh_ = now;
    framesSinceRefresh_ = 0;

    if (now - minuteStart_ <= ReportSeconds) return;
    ReportMinute();
    minuteStart_ = now;
}

void FPSTracker::TakeSample(float framesPerSecond) {
    minuteAccum_ += framesPerSecond;
    ++minuteAccumSamples_;
    minuteMinimum_ = std::min(minuteMinimum_, framesPerSecond);
}

void FPSTracker::ReportMinute() {
    static const Logger log("Zedoza.Game.FPSTracker");

    // Update has just taken a sample, so the divisor is at least 1.
    const float average = minuteAccum_ / minuteAccumSamples_;
    log.Info("FPS Report. Average: ", average, " Min: ", minuteMinimum_);
    Stats::Count(StatsAction::fps, StatsProp::average, static_cast<std::int32_t>(average), StatsProp::min,
                 static_cast<std::int32_t>(minuteMinimum_));

    minuteAccum_ = 0;
    minuteAccumSamples_ = 0;
    minuteMinimum_ = std::numeric_limits<float>::max();
}

}
