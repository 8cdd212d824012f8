/*
 * Counts play time and days in the player's record. StartSession sets the mark from which time
 * runs, and each BankSessionTime adds the time since that mark and moves it forward. For days, a
 * caller asks IsNewDay and then sends LogDAU with the day's index.
 */
#include "commands/session/session_commands.h"

#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/logging/logger.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand StartSessionCommand::Create() { return PlayerCommand(schema::StartSessionCommand()); }

// Moves the mark without banking, so the time since the last banking, such as a pause between two
// sessions, isn't counted as play.
PlayerCommandResult StartSessionCommand::ExecuteCommand(const schema::StartSessionCommand&,
                                                        const CommandContext& context) {
    Logger("Zedoza.Game.StartSessionCommand").Info("Starting session");
    *context.player.Record().mutable_session_time() = ToTimestamp(context.commandTime);
    return OK();
}

PlayerCommand BankSessionTimeCommand::Create() { return PlayerCommand(schema::BankSessionTimeCommand()); }

PlayerCommandResult BankSessionTimeCommand::ExecuteCommand(const schema::BankSessionTimeCommand&,
                                                           const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.BankSessionTimeCommand");
    schema::Player& record = context.player.Record();
    // Without a mark there is nothing to measure from; StartSession has to run first.
    if (!record.has_session_time()) return OK();
    const DateTime now = context.commandTime;
    const DateTime bankedUntil = ToDateTime(record.session_time());
    // Would give negative seconds and shrink the total. The mark stays, so nothing is banked until
    // the clock has passed it or a new session starts.
    if (now < bankedUntil) {
        log.Error("Player session time was in the future");
        return OK();
    }
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(now - bankedUntil).count();
    // Start at 10:00:00, bank at 10:05:00 and at 10:07:30: 300 and then 150 seconds, 450 in all.
    // Fractions of a second are cut off.
    record.set_session_seconds(record.session_seconds() + seconds);
    log.Info("Banked ", seconds, " seconds of session time - total played is ", record.session_seconds());
    *record.mutable_session_time() = ToTimestamp(now);
    return OK();
}

bool LogDAUCommand::IsNewDay(const Player& player) {
    // Whoever flies west comes back to yesterday, which is no new day. A day further ahead was set by a wrong
    // clock.
    constexpr std::int32_t MostDaysBack = 2;
    const std::int32_t today = DateTimeExtensions::DayIndex(GameTime::NowToday());
    const std::int32_t lastDay = player.Record().dau_date();
    // With 100 as the last day, 101 is new; 100, 99 and 98 aren't; 97 is.
    return today > lastDay || today < lastDay - MostDaysBack;
}

PlayerCommand LogDAUCommand::Create(std::int32_t dayIndex) {
    schema::LogDAUCommand command;
    command.set_day_index(dayIndex);
    return PlayerCommand(command);
}

// Doesn't ask IsNewDay itself, so every run counts another day and resets the daily counters. The
// visit flag is set to 1, not added to.
PlayerCommandResult LogDAUCommand::ExecuteCommand(const schema::LogDAUCommand& command,
                                                  const CommandContext& context) {
    schema::Player& record = context.player.Record();
    record.set_dau_date(command.day_index());
    record.set_dau_count(record.dau_count() + 1);
    record.set_daily_levels_completed(0);
    record.set_ads_daily_interstitial_count(0);
    (*record.mutable_flags())[std::string(SavedFlags::UncountedVisit)] = 1;
    return OK();
}

}
