/*
 * Moves the player through the waves of a stage as enemies die and waves are won, lost or
 * replayed. Before the final wave, progress is cur_wave_index; on the final wave that index stays
 * and extra_wave_counter moves instead. Two marks, last_completed_wave_index and
 * last_completed_extra_wave_index, tell a first win from a repeated one, and so decide about
 * grants. Each change of wave ends in a WaveUpdateModelEvent, which reports the wave just played
 * and not the one that comes next.
 */
#include "commands/battle/wave_commands.h"

#include <algorithm>

#include "commands/battle/won_wave.h"
#include "content/templates/known_ets.h"
#include "player/features/progressive_ltv_bar.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "player/stage_chain.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// A win passes NewWave or OldWave as the subject, which WonWave::Subscribe looks for. A loss and a
// replay pass none.
void RaiseWaveUpdate(Player& player, bool isCompleted, std::int32_t waveIndex, std::int32_t extraWaveIndex,
                     GrantList grants = {}, const char* subject = "") {
    schema::WaveUpdateModelEvent event;
    event.set_completed(isCompleted);
    event.set_last_wave_index(waveIndex);
    event.set_last_extra_wave_index(extraWaveIndex);
    *event.mutable_complete_grants() = std::move(grants);
    WaveUpdateModelEvent::Raise(player, event, subject);
}

// Has to run before cur_wave_index moves on, because it stores that index as the last one won.
void CountFirstWin(schema::Player& record) {
    record.set_last_completed_wave_index(record.cur_wave_index());
    record.set_daily_levels_completed(record.daily_levels_completed() + 1);
    for (auto& [etid, presentation] : *record.mutable_forced_presentations())
        presentation.set_levels_since_last_forced_interstitial(
            presentation.levels_since_last_forced_interstitial() + 1);
}

// A turn of rewarded play's bar is a wave won for the first time: repeating one earns no money.
void CountRewardedTurn(Player& player, DateTime now) {
    if (!player.Record().rewarded_user_ever_init()) return;
    TrackAccumulatedLtvPeriod(player);
    IncrementProgressiveLtv(player, now);
}

void CountBossDefeated(schema::Player& record) {
    record.set_boss_booster_activated(false);
    record.set_lesser_boss_booster_activated(false);
    record.set_boss_waves_defeated(record.boss_waves_defeated() + 1);
}

// Of the entry with the largest divisor of the wave's number; null when none divides it.
const GrantList* FindFinalBossGrants(const Player& player, std::int32_t waveNumber) {
    const schema::FinalBossGrant* best = nullptr;
    for (const schema::FinalBossGrant& entry : player.Tuning().final_boss_grants()) {
        const std::int32_t divisor = entry.wave_mod_divisor();
        // Zero is skipped because a remainder by zero is undefined. With the divisors 5 and 10,
        // wave 20 takes the entry of 10 and wave 15 that of 5. Among equal divisors the first
        // entry stays.
        if (divisor == 0 || waveNumber % divisor != 0) continue;
        if (!best || divisor > best->wave_mod_divisor()) best = &entry;
    }
    return best ? &best->grants() : nullptr;
}

void CompleteStage(const Player& player, schema::Player& record) {
    const std::int32_t position = player.CurStageIndex();
    const std::int32_t completed = record.stages_completed_all_time();
    // A count that lags behind the stage's position is lifted to it, otherwise it grows by one: at
    // position 3, a count of 1 becomes 3 and a count of 3 becomes 4.
    record.set_stages_completed_all_time(completed < position ? position : completed + 1);
    Stats::LogStageCompleted(record.stages_completed_all_time());
    record.set_cur_wave_index(0);
    // A stage that was complete before is just started over. The marks below belong to the stage
    // still being worked on and must survive this.
    if (player.IsStageComplete(record.cur_stage_etid())) return;
    (*record.mutable_completed_stages())[record.cur_stage_etid()] = true;
    record.set_revisits_stage(false);
    // With -1 even wave 0 of the next stage counts as a first win, since the test there is whether
    // this mark is less than the wave's index.
    record.set_last_completed_wave_index(-1);
}

}

PlayerCommand EnemyKilledCommand::Create(const BigDouble& amount) {
    schema::EnemyKilledCommand command;
    *command.mutable_coin_amount() = ToBigDoubleValue(amount);
    return PlayerCommand(command);
}

PlayerCommandResult EnemyKilledCommand::ExecuteCommand(const schema::EnemyKilledCommand& command,
                                                       const CommandContext& context) {
    Logger("Zedoza.Game.EnemyKilledCommand").Info("Executing enemy killed command.");
    Player& player = context.player;
    player.GrantBigResource(KnownETs::Coins, ToBigDouble(command.coin_amount()), context.commandTime,
                            GrantContextType::EnemyKilled);
    // Counts the kills of the current wave; a win or a loss sets it back to 0.
    player.Record().set_wave_kill_count(player.Record().wave_kill_count() + 1);
    EnemyKilledModelEvent::Raise(player);
    return OK();
}

PlayerCommand WaveCompleteCommand::Create() { return PlayerCommand(schema::WaveCompleteCommand()); }

PlayerCommandResult WaveCompleteCommand::ExecuteCommand(const schema::WaveCompleteCommand&,
                                                        const CommandContext& context) {
    Logger("Zedoza.Game.WaveCompleteCommand").Info("Executing wave complete command.");
    Player& player = context.player;
    schema::Player& record = player.Record();
    const schema::StageComponent* stage = player.CurStage();
    if (!stage) return Error("Failed to get current stage");

    // Both indices are kept from before the advance, for the grants and the event speak of the
    // wave that was won.
    const std::int32_t waveIndex = record.cur_wave_index();
    const std::int32_t extraWaveIndex = player.Stages().CurExtraWaveIndex();
    const bool isBoss = player.IsBossWave(waveIndex);
    record.set_waves_completed_all_time(
        std::max(record.waves_completed_all_time(), player.GetWaveNumberFromWaveIndex(waveIndex)));
    Stats::LogWaveWon(isBoss, player.CurWaveNumber());
    record.set_win_streak(record.win_streak() + 1);
    record.set_wave_kill_count(0);

    const bool isFinal = player.Stages().IsOnFinalWave();
    // The streak was raised above, so after a loss has set it to 0 the first win makes it 1 and
    // ends here, on the same wave and without grants. The second makes it 2 and goes on.
    if (player.LostBossWave() && !isFinal && record.win_streak() < 2) {
        // Whom a boss sent back wins twice before meeting it again.
        RaiseWaveUpdate(player, true, waveIndex, extraWaveIndex, {}, WonWave::OldWave);
        return OK();
    }

    GrantList grants;
    // The count of won waves belongs to the stage that is not complete yet, and waits there for whoever goes
    // back.
    const bool isFirstWin =
        !player.IsStageComplete(record.cur_stage_etid()) && record.last_completed_wave_index() < waveIndex;
    bool isNewWave = isFirstWin;
    if (isFirstWin) {
        CountFirstWin(record);
        // On the final wave the turn is counted further down, by extra waves, so counting it here
        // too would count one win twice.
        if (!isFinal) CountRewardedTurn(player, context.commandTime);
        if (const schema::WaveConfig* wave = player.GetWaveConfig(waveIndex))
            grants = wave->wave_complete_grants();
    }
    // A boss on the final wave counts with every win, an earlier one just the first time.
    if ((isFinal || isFirstWin) && isBoss) CountBossDefeated(record);

    if (isFinal) {
        record.set_extra_wave_counter(extraWaveIndex + 1);
        // The mark holds the index that follows the best extra wave won. Winning extra wave 4
        // compares it with 5: a mark of 4 makes the win new and becomes 5, a mark of 5 makes it a
        // repeat without these grants.
        if (record.last_completed_extra_wave_index() < extraWaveIndex + 1) {
            isNewWave = true;
            record.set_last_completed_extra_wave_index(extraWaveIndex + 1);
            record.clear_waves_won_on_shorter_road();
            CountRewardedTurn(player, context.commandTime);
            const std::int32_t won =
                player.GetWaveNumberFromWaveIndexAndExtraWaveIndex(waveIndex, extraWaveIndex);
            if (const GrantList* bossGrants = FindFinalBossGrants(player, won)) grants = *bossGrants;
        }
    } else {
        record.set_cur_wave_index(waveIndex + 1);
        // In a stage of 50 waves, winning index 49 leads to 50, which is no wave any more, and
        // CompleteStage sets the index back to 0.
        if (record.cur_wave_index() >= stage->waves_size()) CompleteStage(player, record);
    }

    // The event gets what ProcessGrants really gave, which replaces the configured list.
    if (!grants.empty())
        grants =
            GrantManager::ProcessGrants(grants, player, context.commandTime, GrantContextType::WaveComplete)
                .allGrants;
    RaiseWaveUpdate(player, true, waveIndex, extraWaveIndex, std::move(grants),
                    isNewWave ? WonWave::NewWave : WonWave::OldWave);
    return OK();
}

PlayerCommand WaveLostCommand::Create() { return PlayerCommand(schema::WaveLostCommand()); }

PlayerCommandResult WaveLostCommand::ExecuteCommand(const schema::WaveLostCommand&,
                                                    const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.WaveLostCommand");
    log.Info("Executing wave lost command.");
    Player& player = context.player;
    schema::Player& record = player.Record();
    const std::int32_t waveIndex = record.cur_wave_index();
    const std::int32_t extraWaveIndex = player.Stages().CurExtraWaveIndex();
    Stats::LogWaveLost(player.IsBossWave(waveIndex), player.CurWaveNumber());

    record.set_win_streak(0);
    record.set_wave_kill_count(0);
    // On the final wave a loss costs one extra wave and leaves cur_wave_index alone. Elsewhere
    // index 10 falls to 9, unless 9 is a boss wave or the player was already sent back by a boss.
    // Index 0 has nothing before it and is repeated.
    if (extraWaveIndex >= 1) {
        record.set_extra_wave_counter(extraWaveIndex - 1);
        log.Info("Moving player back one _extra_ wave to ", extraWaveIndex - 1);
    } else if (waveIndex < 1 || player.IsBossWave(waveIndex - 1) || player.LostBossWave()) {
        log.Info("Player will repeat wave ", waveIndex);
    } else {
        record.set_cur_wave_index(waveIndex - 1);
        log.Info("Moving player back one wave to ", waveIndex - 1);
    }
    record.set_boss_booster_activated(false);
    RaiseWaveUpdate(player, false, waveIndex, extraWaveIndex);
    return OK();
}

PlayerCommand ReplayBossWaveCommand::Create(bool activateBossBooster, bool activateLesserBooster) {
    schema::ReplayBossWaveCommand command;
    command.set_activate_boss_booster(activateBossBooster);
    command.set_activate_lesser_booster(activateLesserBooster);
    return PlayerCommand(command);
}

PlayerCommandResult ReplayBossWaveCommand::ExecuteCommand(const schema::ReplayBossWaveCommand& command,
                                                          const CommandContext& context) {
    Logger("Zedoza.Game.ReplayBossWaveCommand").Info("Executing replay boss wave command.");
    Player& player = context.player;
    schema::Player& record = player.Record();
    if (!player.LostBossWave()) return Error("Next wave is not a boss wave that the player has lost");

    // The flags can only switch a booster on; false leaves one that is already active as it is.
    if (command.activate_boss_booster()) record.set_boss_booster_activated(true);
    if (command.activate_lesser_booster()) record.set_lesser_boss_booster_activated(true);
    if (player.Stages().IsOnFinalWave()) record.set_extra_wave_counter(record.extra_wave_counter() + 1);
    else if (player.GetWaveConfig(record.cur_wave_index() + 1))
        record.set_cur_wave_index(record.cur_wave_index() + 1);

    const bool isFinal = player.Stages().IsOnFinalWave();
    // Reports the wave before the one the player now stands at, as a win would: index 9 short of
    // the final wave gives 8, and extra wave 4 on the final wave gives 3.
    RaiseWaveUpdate(player, true, record.cur_wave_index() - (isFinal ? 0 : 1),
                    player.Stages().CurExtraWaveIndex() - (isFinal ? 1 : 0));
    return OK();
}

}
