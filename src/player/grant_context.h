#pragma once

#include <string>
#include <utility>

#include "common/texts/named_enum.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

// Why a player gets or pays something. Analytics and chest events know the reason by its name.
// clang-format off
NAMED_ENUM(GrantContextType,
    SingleTimeReward, FTUE, ResourceConversion, IAP, Subscription, Shop, PromoCode, W2E, AdLadder,
    SocialRequest, SocialResponse, MOTD, Event, Xpromo, League, Achievements, LevelUp, LevelSyncing,
    LeagueBooster, WinStakesMatch, DepositTableStakes, RegeneratingResource, SeasonalAchievementContinue,
    SeasonalLeaderboardReward, Task, Decoration, DailyBonus, DailyBonusRvLadderFree, DailyBonusRvLadder,
    ActivateBooster, WaveComplete, ProgressWaves, ProgressiveIAP, AdBag, Prestige, UpgradeClass, UpgradeLevel,
    EnemyKilled, BuyTower, SellTower, OfflineCoins, OfferWall, ResourceRequirement, GrantResourceCommand,
    ScratchCardClaim, Admin)
// clang-format on

// Goes with every grant: GrantResource(etid, -5, time, GrantContextType::UpgradeLevel).
struct GrantContext {
    GrantContext(GrantContextType type, StatsProps properties = {})
        : type(type), properties(std::move(properties)) {}

    const std::string& GetStatString() const { return NameOf(type); }

    GrantContextType type;
    StatsProps properties;  // what analytics counts beside the reason
};

}
