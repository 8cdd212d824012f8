/*
 * Turns the service's JSON into a player's match standing and the small records around it. Each
 * small record is read whole, then checked, and refused with a logged reason if a required field
 * is missing. MatchParticipant::Parse is strict about the player id and two lists of texts, and
 * lenient about scores and blocked players, where it passes over entries it can't use.
 */
#include "services/social/matches/match_participant.h"

#include <algorithm>

#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.MatchParticipant");

// A missing number falls back to -1, which no valid time or id can be, so the checks below catch
// it. A firesOn of 0 passes, while -1 is refused.
std::optional<ScheduledBotMatch> ScheduledBotMatch::Parse(const Json& record) {
    ScheduledBotMatch match{SafeGetString(record, "UniqueId"), SafeGetLong(record, "FiresOn", -1),
                            SafeGetLong(record, "Opponent", -1)};
    constexpr auto Lacks = "Failed to parse scheduled bot match, was missing ";
    if (match.uniqueId.empty()) return Refuse(log, Lacks, "unique id");
    if (match.firesOn < 0) return Refuse(log, Lacks, "scheduled time");
    if (match.opponentId < 0) return Refuse(log, Lacks, "opponent id");
    return match;
}

// Uses the same -1 fallback as ScheduledBotMatch::Parse, so a sender or time that is absent is
// told apart from 0.
std::optional<PendingInvitation> PendingInvitation::Parse(const Json& record) {
    PendingInvitation invitation{SafeGetString(record, "UniqueId"), SafeGetLong(record, "SentOn", -1),
                                 SafeGetLong(record, "FromPlayer", -1)};
    constexpr auto Lacks = "Failed to parse pending invite, was missing ";
    if (invitation.uniqueId.empty()) return Refuse(log, Lacks, "unique id");
    if (invitation.sentOn < 0) return Refuse(log, Lacks, "sent on");
    if (invitation.fromPlayer < 0) return Refuse(log, Lacks, "opponent id");
    return invitation;
}

std::optional<SentInvitation> SentInvitation::Parse(const Json& record) {
    SentInvitation invitation{SafeGetString(record, "UniqueId"), SafeGetLong(record, "ToPlayer", -1)};
    if (invitation.uniqueId.empty())
        return Refuse(log, "Failed to parse sent invitation, was missing unique id");
    if (invitation.toPlayer < 0) return Refuse(log, "Failed to sent invite, was missing opponent id");
    return invitation;
}

std::optional<MatchParticipant> MatchParticipant::Parse(const Json& record) {
    const std::int64_t playerId = SafeGetLong(record, "PlayerId");
    // Only a negative id is refused; 0 passes.
    if (playerId < 0) return Refuse(log, "Failed to parse match participant bad player id");
    // Shared by the two lists whose failure refuses the whole participant. The result has to be
    // checked before it is dereferenced.
    const auto texts = [&](std::string_view key) {
        return SafeGetList<std::string>(record, key, std::vector<std::string>(), true);
    };
    const auto activeMatches = texts("ActiveMatches");
    if (!activeMatches) return Refuse(log, "Failed to parse match participant active matches");
    const auto recentLevels = texts("RecentLevels");
    if (!recentLevels) return Refuse(log, "Failed to parse match participant recent levels");

    // Designated initializers have to follow the order in which the struct declares its fields, so
    // a new field needs the matching place here. scores and blockedPlayers are left out because
    // they are filled entry by entry below.
    MatchParticipant participant{
        .playerId = playerId,
        .activeMatches = *activeMatches,
        .matchLimit = SafeGetInt(record, "MatchLimit"),
        .recentLevels = *recentLevels,
        .recentPlayerActivity = SafeGetPidList(record, "RecentPlayerActivity"),
        .scheduledBotMatches = ParseEach<ScheduledBotMatch>(record, "ScheduledBotMatches"),
        .previouslyScheduledBotMatches =
            ParseEach<ScheduledBotMatch>(record, "PreviouslyScheduledBotMatches"),
        .pendingInvitations = ParseEach<PendingInvitation>(record, "PendingInvitations"),
        .inviteStrikes = SafeGetInt(record, "InviteStrikes"),
        .inviteAcceptStrikes = SafeGetInt(record, "InviteAcceptStrikes"),
        .invitesSinceSeen = SafeGetInt(record, "InvitesSinceSeen"),
        .lastInviteSent = SafeGetLong(record, "LastInviteSent"),
        .lastInviteReceived = SafeGetLong(record, "LastInviteReceived"),
        .lastQueuedForInvites = SafeGetLong(record, "LastQueuedForInvites")};
    // Missing scores are logged but don't refuse the participant, whose scores then stay empty.
    if (!SafeGetDict(record, "Scores")) log.Error("Match participant had no scores?");
    // A score that is no whole number is dropped, so the map may hold fewer names than the record.
    for (const auto& [name, score] : ObjectAt(record, "Scores").items())
        if (score.is_number_integer()) participant.scores[name] = score;
    // The ids are the keys of an object and so arrive as text; the values aren't read. A key of 42
    // adds player 42, and a key that is no number is skipped.
    for (const auto& blocked : ObjectAt(record, "BlockList").items())
        if (const auto id = ParseInteger<std::int64_t>(blocked.key()))
            participant.blockedPlayers.push_back(*id);
    return participant;
}

// Compares with each entry of the list, so an empty list gives false.
bool MatchParticipant::IsBlocked(std::int64_t otherPlayerId) const {
    return std::ranges::count(blockedPlayers, otherPlayerId) > 0;
}

}
