#pragma once

#include <limits>

#include "common/date_time.h"

namespace Zedoza::Game {

// Counts how long the player plays: in the background no time passes.
class SessionManager {
public:
    void StartSession();
    void BankSession();
    void Update();  // every frame
    void OnSuspend();
    void OnSuspendedUnnoticed() { isSuspended_ = true; }  // too late to bank: the absence would count
    void OnResume() { StartSession(); }

    static TimeSpan SessionDuration();  // since the session's start or its last bank

private:
    bool isSuspended_ = true;
    double lastFlushTime_ = std::numeric_limits<double>::max();  // seconds since start
};

}
