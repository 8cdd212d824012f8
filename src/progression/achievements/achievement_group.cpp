/*
 * Decides which goal of a group the player has now, and until when. IsRefreshDue compares the
 * saved state with the clock and the group's members. RefreshGroup finds the place in the cycle
 * and sends a command, either to clear the group until the next cycle or to activate what
 * PickGroupAchievement draws. The state is looked up in the player's record at each call, and
 * changes go out as commands.
 */
#include "progression/achievements/achievement_group.h"

#include <algorithm>
#include <chrono>

#include "commands/progression/achievement_commands.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/features/cycles.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

constexpr int Reminders = 4;
constexpr int FarthestReminderDays = 366;  // the hour may lie in the cool-down of every day

const schema::AchievementGroupComponent& GetComponent(const AchievementGroup& group) {
    return ComponentsOf(*GameState::Player, group.achievementGroupEtid).achievement_group();
}

// Widened before adding, so two large 32-bit lengths can't overflow.
std::int64_t GetPeriod(const schema::AchievementGroupComponent& group) {
    return std::int64_t{group.group_duration()} + group.group_cooldown();
}

bool Passes(const RequirementList& requirements) {
    return static_cast<bool>(
        RequirementManager::CheckRequirements(requirements, *GameState::Player, GameTime::Now()));
}

}

const schema::AchievementGroupState* AchievementGroup::State() const {
    const auto& states = GameState::Player->Record().achievement_group_states();
    const auto state = states.find(achievementGroupEtid);
    return state == states.end() ? nullptr : &state->second;
}

std::int32_t AchievementGroup::ActiveAchievementEtid() const {
    const std::int32_t etid = State() ? State()->active_achievement_etid() : 0;
    return std::ranges::count(achievementEtids, etid) > 0 ? etid : 0;
}

// RefreshGroup cuts time into steps of both lengths without testing them, so this has to hold
// before it is called.
bool AchievementGroup::HasTimetable() const {
    return GetPeriod(GetComponent(*this)) > 0 && GetComponent(*this).achievement_duration() > 0;
}

bool AchievementGroup::IsOpen() const { return Passes(GetComponent(*this).requirements()); }

bool AchievementGroup::IsRefreshDue() const {
    // Once there is a state, the requirements no longer count here. For a saved goal that has left
    // the group, ActiveAchievementEtid answers 0, which differs from the saved etid, so a refresh
    // is due at once. A saved 0 matches and waits for its time.
    if (!State()) return IsOpen();
    const bool isGoalGone = State()->active_achievement_etid() != ActiveAchievementEtid();
    return isGoalGone || GameTime::Now() >= ToDateTime(State()->refresh_timestamp());
}

QCoro::Task<> AchievementGroup::RefreshGroup() const {
    const schema::AchievementGroupComponent& group = GetComponent(*this);
    const std::int64_t now = GameTime::Now().UnixSeconds();
    const std::int64_t cycleStart = GetCycleStart(now, group.start_timestamp(), GetPeriod(group));
    if (now > cycleStart + group.group_duration()) {
        co_await PlayerCommand::Enqueue(ClearAchievementGroupCommand::Create(
            achievementGroupEtid, Saturate(cycleStart + GetPeriod(group))));
    } else if (const std::int32_t picked = PickGroupAchievement()) {
        // Slots count from the cycle's start. In a cycle from 1000 with goals of 300 seconds, 1700
        // lies in the slot from 1600 to 1900, so the next refresh is due at 1901. When nothing is
        // picked, no command goes out and the state stays.
        const std::int64_t slotEnd =
            GetCycleStart(now, cycleStart, group.achievement_duration()) + group.achievement_duration();
        co_await PlayerCommand::Enqueue(
            ActivateAchievementGroupCommand::Create(achievementGroupEtid, picked, Saturate(slotEnd + 1)));
    }
}

std::int32_t AchievementGroup::PickGroupAchievement() const {
    Player& player = *GameState::Player;
    const std::int32_t pause = GetComponent(*this).min_repeat_count();
    const auto restOf = [&](std::int32_t etid) {
        // A member never seen counts as fully rested, and resting beyond the pause gives no
        // advantage. With a pause of 3, counters of 1, 3 and 8 become 1, 3 and 3, so the last two
        // are drawn from with equal chances.
        return State() ? std::min(ValueOr(State()->last_seen_counter(), etid, pause), pause) : pause;
    };
    std::vector<std::int32_t> candidates;
    for (const std::int32_t etid : achievementEtids)
        if (Passes(ComponentsOf(player, etid).achievement().requirements())) candidates.push_back(etid);
    if (candidates.empty()) return 0;
    // A rest counts only while others are drawn, so where there are few, none may ever have rested enough.
    const std::int32_t longestRest = restOf(std::ranges::max(candidates, {}, restOf));
    std::erase_if(candidates, [&](std::int32_t etid) { return restOf(etid) < longestRest; });
    return candidates[player.Random().RollExclusive(0, std::ssize(candidates))];
}

void AchievementGroup::ScheduleLocalNotifications(const ScheduleReminder& schedule) const {
    const schema::AchievementGroupComponent& group = GetComponent(*this);
    if (group.daily_notif_trigger_offset() < 1) return;
    for (int day = 1, scheduled = 0; day <= FarthestReminderDays && scheduled < Reminders; ++day) {
        const DateTime time =
            GameTime::Midnight(day, std::chrono::seconds(group.daily_notif_trigger_offset()));
        const std::int64_t moment = time.UnixSeconds();
        // Days in the cool-down don't use up the count. With three active days, four of cool-down
        // and a cycle that began at midnight today, a reminder at 10:00 falls on days 1, 2, 7 and
        // 8.
        if (moment - GetCycleStart(moment, group.start_timestamp(), GetPeriod(group)) >=
            group.group_duration())
            continue;
        schedule(time, Loc::alize(group.daily_notif()), "");
        ++scheduled;
    }
}

}
