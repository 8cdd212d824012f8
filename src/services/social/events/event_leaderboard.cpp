/*
 * Reads the standings of an event from a service record and tells when they have grown old.
 * IsReadable is the test to make before Load, which fills an existing board in place and so keeps
 * the player's own entry and position when the record doesn't give them. Load also sets the time
 * and clears the dirty mark, the two things that WantsReload goes by.
 */
#include "services/social/events/event_leaderboard.h"

#include "runtime/clock/game_time.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.EventLeaderboard");
static const Logger memberLog("Zedoza.Services.Social.EventLeaderboardMember");

constexpr std::chrono::seconds FreshFor{60};

bool EventLeaderboard::IsReadable(const Json& record, const Logger& log) {
    if (SafeGetLong(record, "EventId", -1) < 0) log.Error("Leaderboard was missing event id");
    else if (!SafeGetList(record, "Scores")) log.Error("Missing scores");
    else return true;
    return false;
}

bool EventLeaderboard::Load(const Json& record, std::int64_t myPlayerId) {
    eventId = SafeGetLong(record, "EventId");
    // A missing or negative position leaves the old one. If the record says 120 and doesn't list
    // the player, me keeps its score and gets rank 120; if it does, me is replaced below.
    if (const std::int32_t position = SafeGetInt(record, "MyPosition", -1); position >= 0) {
        myPosition = position;
        if (me) me->rank = position;  // for whoever has fallen off the list
    }
    loadedOn = Game::GameTime::Now();
    isDirty = false;
    members.clear();

    bool areAllObjects = true;
    std::int32_t rank = -1;
    for (const Json& item : ListAt(record, "Scores")) {
        // Of three items with an unreadable second, the others get ranks 0 and 2.
        ++rank;  // also by one that is left out
        if (!item.is_object()) {
            log.Error("Member was not a dictionary at line ", rank);
            areAllObjects = false;
        } else if (const std::int64_t id = SafeGetLong(item, "PlayerId", -1); id < 0) {
            memberLog.Error("Failed to get player id");
            log.Error("Failed to parse event leader board member at line ", rank);
        } else {
            members.push_back({id, rank, SafeGetInt(item, "Score", -1)});
            // A copy, so it survives the clearing of members. Passing -1 as the player's id
            // matches nobody, because negative ids are turned away above.
            if (id == myPlayerId) me = members.back();
        }
    }
    return areAllObjects;
}

// A board exactly 60 seconds old still counts as fresh.
bool EventLeaderboard::IsStale() const { return Game::GameTime::Now() - loadedOn > FreshFor; }

std::vector<std::int64_t> EventLeaderboard::MemberIds() const {
    std::vector<std::int64_t> ids;
    for (const EventLeaderboardMember& member : members) ids.push_back(member.playerId);
    return ids;
}

}
