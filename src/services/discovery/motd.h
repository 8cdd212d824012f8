#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "common/date_time.h"
#include "common/files/json.h"
#include "common/texts/named_enum.h"
#include "player/rules/grant_manager.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

NAMED_ENUM(MOTDTemplateType, Image, Body, RewardedBody, ImageRewardedBody)
NAMED_ENUM(MOTDActionType, None, Claim, Support, URL)

// A message of the day, as the operators publish it. It asks the local player, who must be loaded.
struct MOTD {
    // None, with an error line that says why, for one that can't be shown or claimed.
    [[nodiscard]] static std::optional<MOTD> Parse(const Json& object);

    std::int64_t Id = 0;
    DateTime LiveDate;
    std::optional<DateTime> ExpiresDate;
    std::int32_t Duration = 7;  // days, where there is no ExpiresDate; below 1: for ever
    bool AlwaysLive = false;    // also for those who installed the game later
    std::optional<schema::RequirementSet> Requirements;

    MOTDTemplateType Template = MOTDTemplateType::Body;
    std::string Header, Body, ImageUrl;
    bool ShowPostedOn = true;

    MOTDActionType ActionType = MOTDActionType::None;
    std::string ActionText, ActionUrl;

    GrantList Grants;  // resources only
    bool RewardOnOpen = false;
    bool ShowRewardsSection = true;
    std::string RewardsLabel;

    bool HasImage() const;
    bool IsLive() const;
    bool IsExpired() const;
    bool IsRelevantToPlayer() const;
    bool HasBeenSeen() const;
    bool HasUnclaimedReward() const;
};

}
