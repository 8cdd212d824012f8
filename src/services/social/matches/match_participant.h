/*
 * Plain records of a player's match standing, each with a static Parse that returns no value when
 * the JSON can't be used. MatchParticipant holds its scheduled matches and pending invitations by
 * value, so a copy shares nothing with the original.
 */
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"

// A player's standing with the match service. Times are Unix seconds.
namespace Zedoza::Services::Social {

// In a record that Parse lets through, uniqueId isn't empty and neither number is negative.
struct ScheduledBotMatch {
    std::string uniqueId;
    std::int64_t firesOn = 0;
    std::int64_t opponentId = 0;

    [[nodiscard]] static std::optional<ScheduledBotMatch> Parse(const Json& record);
};

struct PendingInvitation {
    std::string uniqueId;
    std::int64_t sentOn = 0;
    std::int64_t fromPlayer = 0;

    [[nodiscard]] static std::optional<PendingInvitation> Parse(const Json& record);
};

// Not a part of MatchParticipant: it comes beside the standing, in a reply's SentInvitations.
struct SentInvitation {
    std::string uniqueId;
    std::int64_t toPlayer = 0;

    [[nodiscard]] static std::optional<SentInvitation> Parse(const Json& record);
};

struct MatchParticipant {
    std::int64_t playerId = 0;
    std::vector<std::string> activeMatches;
    std::int32_t matchLimit = 0;  // of active and scheduled matches together
    std::vector<std::string> recentLevels;
    std::vector<std::int64_t> recentPlayerActivity;
    // A name is absent if the service gave no whole number for it, so look it up without assuming
    // an entry.
    std::map<std::string, std::int64_t> scores;
    std::vector<std::int64_t> blockedPlayers;
    std::vector<ScheduledBotMatch> scheduledBotMatches;
    std::vector<ScheduledBotMatch> previouslyScheduledBotMatches;

    std::vector<PendingInvitation> pendingInvitations;
    std::int32_t inviteStrikes = 0;
    std::int32_t inviteAcceptStrikes = 0;
    std::int32_t invitesSinceSeen = 0;
    std::int64_t lastInviteSent = 0;
    std::int64_t lastInviteReceived = 0;
    std::int64_t lastQueuedForInvites = 0;

    [[nodiscard]] static std::optional<MatchParticipant> Parse(const Json& record);
    bool IsBlocked(std::int64_t otherPlayerId) const;  // waits for a list of matches
};

}
