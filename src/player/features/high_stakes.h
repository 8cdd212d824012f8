#pragma once

#include <string>
#include <string_view>

namespace schema {
class HighStakesMatchState;
class HighStakesState;
}

namespace Zedoza::Game {

// Null for a match that was never opened.
const schema::HighStakesMatchState* GetMatchState(const schema::HighStakesState& stakes,
                                                  const std::string& matchId);

// For support, who reads the save. Only the newest lines stay.
void RecordAuditTrail(schema::HighStakesState& stakes, std::string_view message);

}
