#pragma once

#include <chrono>
#include <string>

#include "common/date_time.h"

namespace Zedoza::Sandbox {

// What an operator or an outage does to the players; by default everybody plays.
struct Behaviour {
    bool isDown = false;                   // every request fails
    std::string maintenanceMessage = "";   // not empty: the game is down
    std::string minimumVersion = "1.0.0";  // of applications that may still run
    bool refusesWrites = false;            // of saves and other blobs
    std::chrono::seconds clockAhead{0};    // of this machine's clock; what it has issued expires by it

    DateTime Now() const;
};

}
