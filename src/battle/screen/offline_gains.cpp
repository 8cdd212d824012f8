/*
 * Pays coins for the time since the saved timestamp, and keeps that timestamp recent while the
 * game runs. CheckOfflineGains measures the absence, has Progression work out the coins, pays them
 * and then opens the dialog. OfflineTimestampUpdate must not run before it, or the absence would
 * be measured from the renewed timestamp.
 */
#include "battle/screen/offline_gains.h"

#include <algorithm>

#include "battle/screen/offline_coins_dialog.h"
#include "commands/battle/offline_coin_commands.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/battle_config.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

QCoro::Task<> OfflineGains::CheckOfflineGains() {
    const Player& player = *GameState::Player;
    if (!Feature::IsUnlocked(KnownETs::OfflineCoinFeature) ||
        !player.Record().has_offline_coin_gen_timestamp())
        co_return;
    const auto& config = player.GeneralConfig();
    const DateTime leftAt = ToDateTime(player.Record().offline_coin_gen_timestamp());
    const auto inHours = [](TimeSpan span) { return static_cast<float>(ToSeconds(span) / 3600); };
    const float hours = inHours(GameTime::Now() - leftAt);
    if (hours < config.offline_coin_min_duration()) co_return;

    float boostedHours = 0;
    float boost = 0;
    // The booster counts only if it was running at the moment of leaving. Leaving at 20:00 with a
    // booster cooldown until 22:00 gives 2 boosted hours.
    if (player.WasBoosterActive(schema::BoosterCoins, leftAt)) {
        boostedHours = inHours(player.GetBoosterCooldown(schema::BoosterCoins) - leftAt);
        boost = config.coin_boost_multiplier();
    }
    const BigDouble coins =
        Progression::CalcOfflineCoins(player, std::min<float>(hours, config.offline_coin_max_duration()),
                                      player.CurWaveNumber(), boost, boostedHours);
    if (coins <= 0) co_return;
    // Paid before the dialog opens, so the coins don't depend on how it is closed. The false marks
    // this as the plain payment; the dialog's bonus passes true.
    co_await PlayerCommand::Enqueue(GrantOfflineCoinsCommand::Create(coins, false));
    co_await OfflineCoinsDialog::Display(coins);
}

void OfflineGains::OfflineTimestampUpdate() {
    constexpr double SecondsBetweenUpdates = 60;
    if (RealTime() < nextUpdate_ || !Feature::IsUnlocked(KnownETs::OfflineCoinFeature)) return;
    // Moved on before the command is sent, so the next frames don't send it again. While the
    // feature is locked it stays put, and the first frame after unlocking sends one at once.
    nextUpdate_ = RealTime() + SecondsBetweenUpdates;
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(SetOfflineTimestampCommand::Create()));
}

}
