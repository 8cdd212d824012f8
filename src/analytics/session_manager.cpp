/*
 * Keeps the play time current by queueing player commands: one when a session starts, then a bank
 * whenever more than a minute has passed, and one on suspend. isSuspended_ starts out true and
 * blocks banking until StartSession has run with a player present.
 */
#include "analytics/session_manager.h"

#include <algorithm>

#include "commands/pipeline/player_command.h"
#include "commands/session/session_commands.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr double BankInterval = 60;  // seconds of real time

void SessionManager::StartSession() {
    if (!GameState::Player) return;
    isSuspended_ = false;
    lastFlushTime_ = RealTime();
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(StartSessionCommand::Create()));
}

void SessionManager::BankSession() {
    if (!GameState::Player || isSuspended_) return;
    // Restarts the minute for a bank made from any caller, not just from Update.
    lastFlushTime_ = RealTime();
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(BankSessionTimeCommand::Create()));
}

void SessionManager::Update() {
    if (!isSuspended_ && RealTime() - lastFlushTime_ > BankInterval) BankSession();
}

void SessionManager::OnSuspend() {
    // Has to come first, as BankSession does nothing once isSuspended_ is set.
    BankSession();
    isSuspended_ = true;
}

TimeSpan SessionManager::SessionDuration() {
    if (!GameState::Player || !GameState::Player->Record().has_session_time()) return {};
    const DateTime start = ToDateTime(GameState::Player->Record().session_time());
    // A start that lies ahead of the game's clock gives zero, not a negative time.
    return std::max(TimeSpan{}, GameTime::Now() - start);
}

}
