/*
 * Starts a player's season for a given year, sells one extension of a season that has ended, and
 * records or pays a season's leaderboard. The rules for starting and extending sit in two check
 * functions that answer a Refusal, empty when the step is allowed, and both commands run their
 * check before they change anything. The commands share the player's record: the seasonal state
 * holds one active season and a map of leaderboards by season id, while progress lies in the
 * achievement states. Activation comes first, since an extension needs the active season and a
 * leaderboard command needs the entry that activation makes.
 */
#include "commands/progression/season_commands.h"

#include <chrono>

#include "commands/pipeline/command_result.h"
#include "commands/progression/achievement_commands.h"
#include "common/texts/text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/achievement_tiers.h"
#include "player/features/seasons.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// An unset protobuf message reads as a blank default instead of failing, so without this test an
// ordinary template would be judged by empty requirements and dates.
bool IsSeason(const schema::ComponentSet& components) {
    return components.has_achievement() && components.has_feature() && components.has_seasonal_achievement();
}

// Judges the requirements at the time passed in, so that a command is held to its own time and a
// preview to the game clock.
bool IsUnlocked(const schema::ComponentSet& season, const Player& player, DateTime time) {
    return static_cast<bool>(
        RequirementManager::CheckUnlock(GetRequirements(season.feature()), player, time));
}

// Without an extension.
bool IsInSeason(const schema::SeasonalAchievementComponent& season, std::int32_t year, DateTime time) {
    // There may be no start for that year, in which case no time counts as inside the season.
    const auto start = Seasons::GetStart(season, year);
    // The start is included and the end is not: a season of 86400 seconds that starts at midnight
    // still runs at 23:59:59 and is over at the next midnight.
    return start && time >= *start && time < *start + std::chrono::seconds(season.duration_seconds());
}

// Neither an extension holds up another season, nor one that only a wrong clock has begun.
bool IsAnyRunning(const Player& player, DateTime time) {
    // The active entry may belong to a season that is long over, so its presence alone proves
    // nothing. Its dates and its requirements are both tested again at the given time.
    const schema::SeasonalAchievementState& seasons = player.Record().seasonal_achievement_state();
    if (!seasons.has_active_state()) return false;
    const schema::ComponentSet& active = ComponentsOf(player, seasons.active_state().etid());
    return IsInSeason(active.seasonal_achievement(), seasons.active_state().start_date_year(), time) &&
           IsUnlocked(active, player, time);
}

// An achievement starts from nothing in each year. If it was a wrong clock that had begun another year's,
// this one goes on: the other's progress waits under the negated id.
void BeginAchievement(std::int32_t etid, std::int32_t year, const CommandContext& context) {
    const schema::SeasonalAchievementComponent& season =
        ComponentsOf(context.player, etid).seasonal_achievement();
    auto& states = *context.player.Record().mutable_achievement_states();
    // Asked once before and once after the swap below, so it looks the state up anew each time.
    // The creation time decides which year a state belongs to, as the map's key carries only the
    // season's id.
    const auto isOfThisYear = [&] {
        return states.contains(etid) && IsInSeason(season, year, ToDateTime(states.at(etid).created_at()));
    };
    if (isOfThisYear()) return;
    // Has to come before the swap, while the id still leads to the old progress.
    ClaimAchievementTierRewardsCommand::PayReachedTiers(etid, context);
    // Say 2024's progress lies under id 70 when 2025 begins. The swap parks it under -70 and
    // leaves a blank state under 70, which the next line erases. If 2024 is activated again, the
    // swap brings its progress back to 70 and the next line keeps it.
    states[etid].Swap(&states[-etid]);
    if (!isOfThisYear()) states.erase(etid);
}

// Shared by the preview and the execution, so that both apply the same rules in the same order. An
// empty Refusal means that the season may begin.
Refusal CheckActivation(const Player& player, std::int32_t etid, std::int64_t eventInstanceId,
                        std::int32_t year, DateTime time) {
    if (IsAnyRunning(player, time)) return "already has active seasonal achievement";
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    if (!IsSeason(components)) return "null components on seasonal et";
    if (!IsUnlocked(components, player, time)) return "seasonal et didnt pass unlock feature reqs";

    const schema::SeasonalAchievementComponent& season = components.seasonal_achievement();
    // Only a leaderboard is tied to an event instance, so an id below 1 is refused for that kind
    // and ignored for the others.
    if (season.event_type() == schema::SeasonalAchievementEventType_Leaderboard && eventInstanceId < 1)
        return "invalid seasonal leaderboard event instance id";
    if (!IsInSeason(season, year, time)) return "current time not in date range for seasonal achievement";
    return {};
}

// An extension is for the active season alone, after its end, once, and with progress that is not
// yet complete. The tests run from the season's identity through its dates and progress to the
// price, and the first that fails gives the message.
Refusal CheckExtension(const Player& player, std::int32_t etid, DateTime time) {
    const schema::SeasonalAchievementState& seasons = player.Record().seasonal_achievement_state();
    if (!seasons.has_active_state() || seasons.active_state().etid() != etid)
        return "no active seasonal achievement or mismatched seasonal etid";
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    const schema::SeasonalAchievementComponent& season = components.seasonal_achievement();
    const auto end = Seasons::GetNominalEnd(season, seasons.active_state().start_date_year());
    // The end is optional and has to be tested before the date rules below dereference it.
    if (!IsSeason(components) || !end) return "null components on seasonal et";
    if (time < *end) return "active seasonal achievement not ended yet, cannot extend";
    // Both edges are accepted: with an end at midnight on the 10th and an allowance of 3 days, the
    // offer holds from that moment up to and including midnight on the 13th.
    if (time > *end + std::chrono::days(season.last_chance_allowance_days()))
        return "cannot extend acheievement past allowance end time";

    // A last chance continues progress that exists, so a player who never had a state for this
    // season has nothing to extend.
    if (!player.Record().achievement_states().contains(etid))
        return "no achievement state for seasonal achievement";
    const schema::AchievementState& state = AchievementTiers::GetAchievementState(player, etid);
    if (state.seasonal_did_extend()) return "already extended seasonal achievement";
    if (!Seasons::HasProgress(state)) return "seasonal achievement has no progress made";
    if (AchievementTiers::IsComplete(player, etid)) return "seasonal achievement already completed";

    if (!Seasons::HasLastChanceTerms(season)) return "seasonal achievement bad last chance data";
    if (!season.allow_last_chance()) return "last chance not allowed on this seasonal achievement";
    if (player.GetCoins(time) < season.last_chance_coin_cost())
        return "player cannot afford last chance coin cost";
    return {};
}

}

PlayerCommand ActivateSeasonalAchievementCommand::Create(std::int32_t seasonEtid,
                                                         std::int64_t eventInstanceId,
                                                         std::int32_t startDateYear) {
    schema::ActivateSeasonalAchievementCommand command;
    command.set_achievement_etid(seasonEtid);
    command.set_leaderboard_event_instance_id(eventInstanceId);
    command.set_start_date_year(startDateYear);
    return PlayerCommand(command);
}

// Asks at the current game time, while execution asks at the command's time. Close to a season's
// start or end the two answers can therefore differ.
bool ActivateSeasonalAchievementCommand::CanActivate(const Player& player, std::int32_t seasonEtid,
                                                     std::int64_t eventInstanceId,
                                                     std::int32_t startDateYear) {
    return !CheckActivation(player, seasonEtid, eventInstanceId, startDateYear, GameTime::Now());
}

PlayerCommandResult ActivateSeasonalAchievementCommand::ExecuteCommand(
    const schema::ActivateSeasonalAchievementCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::int32_t etid = command.achievement_etid();
    if (const Refusal refusal = CheckActivation(player, etid, command.leaderboard_event_instance_id(),
                                                command.start_date_year(), context.commandTime))
        return Error(*refusal);

    // The season that was active before is simply overwritten. Its leaderboard, if it had one,
    // stays in the map under its own id and can still be rewarded.
    schema::SeasonalAchievementState& seasons = *player.Record().mutable_seasonal_achievement_state();
    seasons.mutable_active_state()->set_etid(etid);
    seasons.mutable_active_state()->set_start_date_year(command.start_date_year());

    // Any other event type gets no state of its own and only becomes the active season.
    const auto kind = ComponentsOf(player, etid).seasonal_achievement().event_type();
    if (kind == schema::SeasonalAchievementEventType_Achievement) {
        BeginAchievement(etid, command.start_date_year(), context);
    } else if (kind == schema::SeasonalAchievementEventType_Leaderboard) {
        schema::SeasonalLeaderboardState& leaderboard = (*seasons.mutable_leaderboards())[etid];
        // The entry may be left from an earlier run of the same season. Clearing it drops the
        // rewarded mark and the last showing, so that CanReward is true again for the new event.
        leaderboard.Clear();
        leaderboard.set_event_instance_id(command.leaderboard_event_instance_id());
    }
    return OK();
}

PlayerCommand ExtendSeasonalAchievementCommand::Create(std::int32_t seasonEtid) {
    schema::ExtendSeasonalAchievementCommand command;
    command.set_seasonal_achievement_etid(seasonEtid);
    return PlayerCommand(command);
}

PlayerCommandResult ExtendSeasonalAchievementCommand::ExecuteCommand(
    const schema::ExtendSeasonalAchievementCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::int32_t etid = command.seasonal_achievement_etid();
    if (const Refusal refusal = CheckExtension(player, etid, context.commandTime)) return Error(*refusal);

    const schema::SeasonalAchievementComponent& season = ComponentsOf(player, etid).seasonal_achievement();
    // A negative grant takes the coins. The check above has already compared the price with what
    // the player holds at this same time.
    player.GrantResource(KnownETs::Coins, -season.last_chance_coin_cost(), context.commandTime,
                         GrantContextType::SeasonalAchievementContinue);
    // The check has found this state, so the existing one is changed here. Its new end counts from
    // the purchase and not from the season's end: 3600 seconds bought at 15:00 last until 16:00.
    schema::AchievementState& state = AchievementTiers::GetOrCreateAchievementState(player, etid);
    *state.mutable_seasonal_extended_end_timestamp() =
        ToTimestamp(context.commandTime + std::chrono::seconds(season.last_chance_seconds()));
    // This mark makes CheckExtension refuse a second purchase for the same state.
    state.set_seasonal_did_extend(true);
    return OK();
}

// The reward list travels inside the command, and execution pays just that list. Only the rewarded
// type reads it, so it can stay empty for the others.
PlayerCommand SeasonalLeaderboardCommand::Create(schema::SeasonalLeaderboardCommandType type,
                                                 std::int32_t seasonEtid, const GrantList& rewards) {
    schema::SeasonalLeaderboardCommand command;
    command.set_type(type);
    command.set_seasonal_etid(seasonEtid);
    *command.mutable_rewards() = rewards;
    return PlayerCommand(command);
}

bool SeasonalLeaderboardCommand::HasLeaderboard(const Player& player, std::int32_t seasonEtid) {
    return player.Record().seasonal_achievement_state().leaderboards().contains(seasonEtid);
}

// The presence test has to stand first, because at() needs a key that exists. The answer turns
// false with the first payment and stays so until an activation clears the entry.
bool SeasonalLeaderboardCommand::CanReward(const Player& player, std::int32_t seasonEtid) {
    return HasLeaderboard(player, seasonEtid) &&
           !player.Record().seasonal_achievement_state().leaderboards().at(seasonEtid).is_rewarded();
}

PlayerCommandResult SeasonalLeaderboardCommand::ExecuteCommand(
    const schema::SeasonalLeaderboardCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::int32_t etid = command.seasonal_etid();
    // Guards the at() below, and keeps a command for a season that was never activated from
    // creating an entry.
    if (!HasLeaderboard(player, etid))
        return Error(Text("seasonal achievemtn leaderboard state missing etid ", etid));
    if (command.type() == schema::SeasonalLeaderboardCommandType_Unset) return Error("unset command type");

    auto& leaderboard =
        player.Record().mutable_seasonal_achievement_state()->mutable_leaderboards()->at(etid);
    if (command.type() == schema::SeasonalLeaderboardCommandType_AutoPop) {
        *leaderboard.mutable_last_autopopped() = ToTimestamp(context.commandTime);
    } else if (command.type() == schema::SeasonalLeaderboardCommandType_Rewarded) {
        leaderboard.set_is_rewarded(true);
        GrantManager::ProcessGrants(command.rewards(), player, context.commandTime,
                                    GrantContextType::SeasonalLeaderboardReward);
    }
    return OK();
}

}
