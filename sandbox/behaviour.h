#pragma once

#include <chrono>
#include <optional>
#include <string>

namespace Zedoza::Sandbox {

// What an operator or an outage does to the players; by default everybody plays.
struct Behaviour {
    bool isDown = false;                   // every request fails, and chat hangs up
    bool isBehindProxy = false;            // whose 502 players get while it is down
    std::string maintenanceMessage = "";   // not empty: the game is down
    std::string minimumVersion = "1.0.0";  // of applications that may still run
    bool refusesWrites = false;            // of saves and other blobs
    std::chrono::seconds clockAhead{0};    // what the server has issued expires by it

    // JSON objects that discovery hands out under these names.
    std::string remoteConfig = "{}";
    std::string experiments = "{}";
    // JSON texts in place of the sandbox's own samples.
    std::optional<std::string> adUnits = {};
    std::optional<std::string> adFrequency = {};
    std::optional<std::string> crossPromotions = {};
    // A JSON array of timed effects, beside those of the sandbox's own calendar.
    std::string liveOps = "[]";

    // The actions that a bad line hits, such as "/Social/Match/DepositStakes", or all of "/Social/"; or what
    // is done with a resource, such as "GET /Blob".
    std::string losesRequestsOf = "";     // they never arrive
    std::string losesRepliesOf = "";      // they take effect, but the caller hears of a failure
    std::string answersWithPagesTo = "";  // a hotspot's login, say, with status 200
};

}
