/*
 * Sends the player back to a lost boss wave with a weakened boss, and offers the stronger help for
 * a video. Show fills the texts and settles whether this is the first offer; accepting and
 * declining both depend on that answer. Both ways lead through BossReplay::Start, which enqueues
 * the replay command and then resets the wave, while a shared static flag marks the replay as
 * under way.
 */
#include "battle/dialogs/boss_booster_dialog.h"

#include <QScopedValueRollback>

#include "ads/display/ad_presenters.h"
#include "commands/battle/wave_commands.h"
#include "commands/economy/resource_commands.h"
#include "commands/session/flag_commands.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<ActivateBossBoosterDialog> registered;

QCoro::Task<> BossReplay::Start(Help help) {
    // A second call during a replay does nothing, nor does a call when no boss wave was lost.
    if (IsUnderWay || !GameState::Player->LostBossWave()) co_return;
    // Keeps the flag up across the co_await and the reset event, and restores it however the
    // coroutine ends, even by an exception.
    const QScopedValueRollback underWay(IsUnderWay, true);
    // At most one of the two arguments is true; Help::None replays the wave with neither.
    co_await PlayerCommand::Enqueue(
        ReplayBossWaveCommand::Create(help == Help::BossBooster, help == Help::LesserBooster));
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::ResetWave{});
}

QCoro::Task<> ActivateBossBoosterDialog::Display(std::int32_t waveIndex, std::int32_t extraWaveIndex) {
    return ShowDialog<ActivateBossBoosterDialog>("UI/GameScene/ActivateBossBoosterDialog", waveIndex,
                                                 extraWaveIndex);
}

void ActivateBossBoosterDialog::Show(std::int32_t waveIndex, std::int32_t extraWaveIndex) {
    const Player& player = *GameState::Player;
    // Leaves before the first-time flag is touched, so the first offer isn't used up.
    if (player.IsFullAutomationEnabled()) return Close();

    const float health = player.GeneralConfig().boss_booster_health();
    bossHealth_ = health;
    messageText_ = QLoc::alize(schema::Embedded, "activatebossboosterdialog_messagetext",
                               {{"percent", std::to_string(static_cast<int>(health * 100))}});
    const std::int32_t wave = player.GetWaveNumberFromWaveIndexAndExtraWaveIndex(waveIndex, extraWaveIndex);
    waveText_ = QLoc::alize("wave_id", {{"wave", std::to_string(wave)}});
    // The first enemy of the wave counts as the boss. Without a config, an enemy or a template the
    // icon is left as it was.
    if (const schema::WaveConfig* config = player.GetWaveConfig(waveIndex);
        config && !config->enemies().empty())
        if (const schema::EntityTemplate* boss = player.GetEntityTemplateById(config->enemies(0).etid()))
            bossIcon_ = ToQt(boss->components().enemy().wave_progress_icon());

    // An unset flag reads as -1 and so counts as the first time. The flag is sent when the offer
    // is shown, not when it is accepted, so the member keeps the answer for Activate and
    // OnCloseClicked.
    isFirstTime_ = player.GetFlag(SavedFlags::BossBonusTaken, -1) < 1;
    if (!isFirstTime_) return;
    SetFlagCommand::Send(SavedFlags::BossBonusTaken, 1);
    bonusTextAmount_ = "+" + Format::Number(player.GeneralConfig().first_time_boss_coin_bonus());
}

ScreenTask ActivateBossBoosterDialog::Activate() {
    const Action action = BeginAction();
    if (!action) co_return;
    const bool isRewarded = co_await WatchVideo("Coins", Stats::PhylumActivateBossBooster, "Coins", 1);
    // Counts an unfinished video as a refusal too, hence the place before the early return.
    Stats::Count(StatsAction::boss_retry_dialog, StatsProp::accepted, isRewarded);
    if (!isRewarded) co_return;

    co_await BossReplay::Start(BossReplay::Help::BossBooster);
    // The bonus follows the replay and isn't awaited, so it doesn't hold up the closing of the
    // dialog.
    if (isFirstTime_)
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(GrantResourceCommand::Create(
            KnownETs::Coins, GameState::Player->GeneralConfig().first_time_boss_coin_bonus(),
            "first_time_boss_booster")));
    co_await SpawnRewardedVideo::Closed();
    Close();
    ServiceLocator::Sound->PlayClip("BoosterActivated");
}

void ActivateBossBoosterDialog::OnCloseClicked() {
    // While an action runs, such as the video, a tap on close is ignored.
    if (IsBusy()) return;
    Stats::Count(StatsAction::boss_retry_dialog, StatsProp::accepted, false);
    // Start is static and uses nothing of this dialog, so it can go on after Close.
    if (isFirstTime_) TaskExtensions::WrapErrors(BossReplay::Start(BossReplay::Help::LesserBooster));
    Close();
}

}

#include "moc_boss_booster_dialog.cpp"
