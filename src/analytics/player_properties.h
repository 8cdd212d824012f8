#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "common/numbers/big_double.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

class AnalyticsManager;
class Player;

// What analytics is told about the player, the account and the device, as far as each is known by now.
using PlayerProperties = std::vector<std::pair<StatsUserProp, StatsValue>>;
PlayerProperties GetPlayerProperties();

// An amount of a big resource goes as its text, of any other as an integer.
StatsValue ToStatsValue(const Player& player, std::int32_t resourceEtid, const BigDouble& amount);
StatsValue GetPlayerResourceStatsValue(const Player& player, std::int32_t resourceEtid);

// For the handlers of AnalyticsManager::OnUpdatePlayerProperties: a balance as text, and a value that is told
// only once it has left its default.
// Both wait for features that report a balance.
void SetInventoryPlayerProp(AnalyticsManager& analytics, StatsUserProp prop, std::int32_t resourceEtid);
void UpdatePlayerPropertyIfInitialized(AnalyticsManager& analytics, StatsUserProp prop,
                                       const StatsValue& value, const StatsValue& defaultValue);

}
