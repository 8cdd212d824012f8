#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/texts/named_enum.h"
#include "schema/content/requirement.pb.h"
#include "services/social/events/event_rewards.h"

namespace Zedoza::Services::Social {

NAMED_ENUM(EventActionType, Auto, PlayWord, CompleteLevel, PlayBonusWord, TeamEventBest, TeamEventTotal)
NAMED_ENUM(EventType, None, Solo, League, Global, Journey, Seasonal, RewardPass, VellamyGlobalDaily,
           SurvivorMode, WackyMode, Draft, TeamEventBest, TeamEventTotal)

// Something a player does that counts, provided that the values reported with it meet the requirements.
struct EventAction {
    EventActionType actionType = EventActionType::Auto;
    google::protobuf::RepeatedPtrField<schema::Requirement> requirements = {};
};

struct EventRuleset {
    std::vector<EventAction> actions = {};
    google::protobuf::RepeatedPtrField<schema::Requirement> requirements = {};  // of the player
};

struct EventRegistrationConfiguration : EventRuleset {
    bool allowEarlyRegistration = false;
};

struct EventScoringConfiguration : EventRuleset {
    std::string primaryScoreName = {};  // the score that the event ranks by
};

struct EventScopeConfiguration {
    EventType type = EventType::League;

    [[nodiscard]] static std::optional<EventScopeConfiguration> Parse(const Json& record);

    bool IsSolo() const { return type == EventType::Solo; }
    bool IsTeamEvent() const { return type == EventType::TeamEventBest || type == EventType::TeamEventTotal; }
};

struct EventPresentationConfiguration {
    // Of the sheet Events.
    std::string fullNameKey;
    std::string shortNameKey;
    std::string shortRulesKey;
    // Resource paths.
    std::string splashPrefab;
    std::string hudIconPrefab;
    std::string scoreIconPrefab;
    std::string scoreDooberPrefab;
};

struct EventTeamConfiguration {
    bool hasInterTeamLeaderboard = false;  // teams are ranked against each other too
};

// Who takes part in an event, what scores in it, how it looks and what it pays.
struct EventConfiguration {
    EventRegistrationConfiguration registration;
    EventScopeConfiguration scope;
    EventScoringConfiguration scoring;
    EventPresentationConfiguration presentation;
    EventRewardStructure rewards;
    std::optional<EventTeamConfiguration> teamConfiguration;  // team events have one

    // The event's name is for the log.
    [[nodiscard]] static std::optional<EventConfiguration> Parse(const Json& record,
                                                                 const std::string& eventName);
};

}
