#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "schema/content/grant.pb.h"

// The prizes of events and of leagues. Their grants name templates, which the local player's content must
// have.
namespace Zedoza::Services::Social {

struct EventRewardTier {
    std::int32_t tierNum = 0;  // its place in its structure
    std::int32_t thresholdType = 0;
    // Positions, counted from 0 and both included. In a solo event the end is the score that earns the tier.
    std::int32_t startThreshold = -1;
    std::int32_t endThreshold = -1;
    float startPercentThreshold = -1;
    float endPercentThreshold = -1;
    std::string iconPrefab = {};
    bool hideQuantity = false;
    google::protobuf::RepeatedPtrField<schema::Grant> rewards = {};

    [[nodiscard]] static std::optional<EventRewardTier> Parse(std::int32_t tierNum, const Json& record);
    Json ToJsonDictionary() const;
};

struct EventRewardStructure {
    std::vector<EventRewardTier> prizeTiers = {};

    [[nodiscard]] static std::optional<EventRewardStructure> Parse(const Json& record);
    Json ToJsonDictionary() const;

    // Null for a position without a prize. Where tiers overlap the earlier one wins.
    const EventRewardTier* GetRewardForPosition(std::int32_t position) const;
};

}
