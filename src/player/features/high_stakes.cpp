/*
 * Looks up matches in a player's high-stakes state and adds dated lines to its audit trail, whose
 * length is capped.
 */
#include "player/features/high_stakes.h"

#include "common/texts/date_text.h"
#include "common/texts/text.h"
#include "runtime/device/device_clock.h"
#include "schema/player/competition_state.pb.h"

namespace Zedoza::Game {

constexpr int MostAuditLines = 200;

const schema::HighStakesMatchState* GetMatchState(const schema::HighStakesState& stakes,
                                                  const std::string& matchId) {
    const auto match = stakes.matches().find(matchId);
    return match == stakes.matches().end() ? nullptr : &match->second;
}

void RecordAuditTrail(schema::HighStakesState& stakes, std::string_view message) {
    stakes.add_audit_trail(Text(DeviceClock::Current().UtcNow(), " - ", message));
    // The oldest lines lie in front: the 201st line gives a surplus of 1 and pushes out the first.
    const int surplus = stakes.audit_trail_size() - MostAuditLines;
    if (surplus > 0) stakes.mutable_audit_trail()->DeleteSubrange(0, surplus);
}

}
