#pragma once

#include <string_view>

#include "common/date_time.h"

namespace Zedoza {

// The server's time without the developers' offset: for whatever is compared with dates of the backend, such
// as saves, signed addresses, and the beginnings and ends of events and of the league's seasons. Everything
// else goes by GameTime.
class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;
    virtual DateTime GetGameTime() const = 0;
};

namespace Game {

// The game's clock. Once synchronised with the server it follows real time, whatever the device's date says.
// Rules read it through GameTime.
class TimeManager : public ITimeProvider {
public:
    TimeManager();

    // Nanoseconds of the Unix epoch, in decimal. Throws std::invalid_argument for any other text.
    void Synchronize(std::string_view timeInNanoSeconds);
    bool HasBeenSynchronized() const { return hasBeenSynchronized_; }
    void Update();

    DateTime GameTime() const { return gameTime_ + timeOffset_; }  // for rules, through GameTime::Now
    DateTime LocalTime() const;                                    // the same, in the player's time zone
    DateTime GetGameTime() const override { return gameTime_; }  // for the backend's dates

    // Developers may shift the clock by whole seconds. The device remembers it.
    void LoadTimeOffset();
    TimeSpan GetTimeOffset();
    void SetTimeOffset(TimeSpan offset);
    void ResetTimeOffset() { SetTimeOffset({}); }

private:
    DateTime syncTime_;
    DateTime gameTime_;
    bool hasBeenSynchronized_ = false;
    double synchronizedTime_ = 0;  // seconds since start
    TimeSpan timeOffset_{};
};

}

}
