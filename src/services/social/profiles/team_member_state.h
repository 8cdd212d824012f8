#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "common/files/json.h"

namespace Zedoza::Services::Social {

// When the player asked for one type of help and when they gave it, in Unix seconds.
struct TeamMemberRequestTypeState {
    std::vector<std::int64_t> recentSends;
    std::vector<std::int64_t> recentClicks;
};

struct TeamMemberRequestState {
    std::map<std::string, TeamMemberRequestTypeState> stateByType;

    // The second `since` itself counts.
    std::int32_t CountSendsSince(const std::string& requestType, std::int64_t since) const;
    std::int32_t CountClicksSince(const std::string& requestType, std::int64_t since) const;
    void RecordSend(const std::string& requestType, std::int64_t time);
    void RecordClick(const std::string& requestType, std::int64_t time);
};

// What the team service keeps of a player who has registered with it, in a team or not.
struct TeamMemberState {
    TeamMemberRequestState requestState;

    [[nodiscard]] static TeamMemberState Parse(const Json& state);
};

}
