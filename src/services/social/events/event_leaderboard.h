#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"

namespace Zedoza {
class Logger;
}

namespace Zedoza::Services::Social {

struct EventLeaderboardMember {
    std::int64_t playerId = 0;  // a team's id on a board of teams
    std::int32_t rank = 0;      // from 0
    std::int32_t score = -1;
};

// The standings of an event or of a league's group.
struct EventLeaderboard {
    std::int64_t eventId = 0;
    std::vector<EventLeaderboardMember> members = {};
    std::optional<EventLeaderboardMember> me = {};  // outlasts a load that doesn't list the player
    std::int32_t myPosition = -1;                   // as the service told it
    DateTime loadedOn = {};
    bool isDirty = false;                           // the game has changed a score since

    // Whether a record is a board at all; if not, the log is told why.
    static bool IsReadable(const Json& record, const Logger& log);
    // Takes the members that can be read, and answers whether all were objects.
    bool Load(const Json& record, std::int64_t myPlayerId);

    bool IsStale() const;
    bool WantsReload() const { return isDirty || IsStale(); }
    void MarkDirty() { isDirty = true; }
    std::int32_t GetMyPosition() const { return me ? me->rank : myPosition; }
    std::vector<std::int64_t> MemberIds() const;
};

}
