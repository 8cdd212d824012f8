#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"

namespace Zedoza::Services::Social {

// How the player stands in one event.
struct EventState {
    std::int64_t eventId = 0;
    std::int64_t registeredOn = -1;  // Unix seconds
    std::map<std::string, std::int32_t> scores = {};
    std::vector<std::int64_t> matches = {};
    std::int32_t highestThresholdClaimed = 0;  // prize tiers count from 1 here

    [[nodiscard]] static std::optional<EventState> Parse(const Json& record);
};

// The player, as the event service knows them.
struct EventParticipant {
    bool hasRegistered = false;  // with the service as a whole
    std::int64_t participantId = 0;
    std::int64_t playerId = 0;
    std::map<std::string, std::int32_t> matchmakingScores = {};
    std::map<std::int64_t, EventState> activeEventState = {};  // by event id

    [[nodiscard]] static std::optional<EventParticipant> Parse(const Json& record);
};

}
