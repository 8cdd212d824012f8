/*
 * Reports progress to the attribution service through two routes. Fixed waves map to AdjustEvent
 * values and are logged each time they are reached, while named milestones are looked up by text
 * and logged once, guarded by a flag on the player. The public functions check IsHeard first,
 * since the helpers use the player and the service without asking.
 */
#include "analytics/milestones.h"

#include "analytics/adjust_manager.h"
#include "commands/session/flag_commands.h"
#include "common/texts/text.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game::Milestones {

namespace {

using EventsByWave = std::map<std::int32_t, AdjustEvent>;
const EventsByWave StartEvents = {{2, AdjustEvent::level2_start}, {5, AdjustEvent::level5_start}};
const EventsByWave WinEvents = {{8, AdjustEvent::level8_complete},
                                {10, AdjustEvent::level10_complete},
                                {20, AdjustEvent::level20_complete},
                                {50, AdjustEvent::level50_complete}};

bool IsHeard() { return GameState::Player && ServiceLocator::Adjust; }

// Matches the exact wave number: wave 5 finds its event, wave 6 finds none.
void LogEventOfCurrentWave(const EventsByWave& events) {
    if (const auto event = events.find(GameState::Player->CurWaveNumber()); event != events.end())
        ServiceLocator::Adjust->LogEvent(event->second);
}

// Once in a player's life, and only where the milestone has an identifier.
void LogIncentString(const std::string& name) {
    const std::string identifier = AdjustManager::GetEventKey(name);
    // A flag that was never set reads as -1, so only the 1 written below counts as told.
    if (identifier.empty() || GameState::Player->GetFlag(SavedFlags::MilestoneTold(identifier), -1) > 0)
        return;
    SetFlagCommand::Send(SavedFlags::MilestoneTold(identifier), 1);
    ServiceLocator::Adjust->LogEvent(identifier);
    if (Stats::Sink) Stats::Sink->Count(name, {});
}

void LogBossCompleteIncent() {
    // With two bosses on record this win is the third and gives "boss_completed_3". The count is
    // saved even when that name has no identifier.
    const std::int32_t bosses = GameState::Player->GetFlag(SavedFlags::BossesKilled) + 1;
    SetFlagCommand::Send(SavedFlags::BossesKilled, bosses);
    LogIncentString(Text("boss_completed_", bosses));
}

}

void OnWaveStarted() {
    if (IsHeard()) LogEventOfCurrentWave(StartEvents);
}

void OnWaveWon(bool isBoss, int waveNumber) {
    if (!IsHeard()) return;
    LogIncentString(Text("wave_completed_", waveNumber));
    if (isBoss) LogBossCompleteIncent();
    ServiceLocator::Adjust->LogEvent(AdjustEvent::level_complete);
    // Reads the wave from the player, not from waveNumber, so it names the wave just won only
    // while the player still stands on it.
    LogEventOfCurrentWave(WinEvents);
}

void OnStageCompleted(int stageNumber) {
    if (IsHeard()) LogIncentString(Text("stage_completed_", stageNumber));
}

}
