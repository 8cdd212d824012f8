/*
 * Decides which achievements count for the local player at the moment and sends the commands that
 * score, reset and claim them. Init sorts the templates into stand-alone goals, groups and
 * seasons. Update then polls until the manager is ready, and from there on keeps states, day
 * changes and groups current. The lists of active and claimable goals stay empty until isReady_ is
 * set. The manager holds no scores: it reads them from the player's record and changes them
 * through PlayerCommand, so a value needed from before a command must be read before it is
 * enqueued.
 */
#include "progression/achievements/achievements_manager.h"

#include <QScopeGuard>
#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/progression/achievement_commands.h"
#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "commands/session/session_commands.h"
#include "common/texts/date_text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/achievement_tiers.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/tasks/view_event_bus.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/player/view_event.pb.h"

namespace Zedoza::Game {

using namespace AchievementTiers;

static const Logger log("Zedoza.Game.AchievementsManager");

namespace {

// Looked up anew on each call, so code that resumes after a co_await reads the current player.
// GameState::Player must be set before Init.
const Player& LocalPlayer() { return *GameState::Player; }

const schema::AchievementComponent& GetAchievement(std::int32_t etid) {
    return ComponentsOf(LocalPlayer(), etid).achievement();
}

// What is left up to the last tier's goal; none once that is reached or claimed.
std::optional<std::int32_t> FindScoreLeft(std::int32_t etid) {
    // With a last goal of 50 and a score of 30 this gives 20, which TryScore uses as the upper
    // limit of an increment. The subtraction runs in 64 bits, so it can't overflow before Saturate
    // narrows it.
    const Player& player = LocalPlayer();
    const auto* lastGoal = GetValidTierGoal(player, etid, GetTierCount(player, etid) - 1);
    const std::int32_t score = GetAchievementState(player, etid).score();
    if (!lastGoal || score >= lastGoal->score() || IsComplete(player, etid)) return {};
    return Saturate(std::int64_t{lastGoal->score()} - score);
}

// The tier index has to come from before the claim, as the state may have moved on by now. A claim
// without experience among its grants is logged with 0.
void LogClaimStats(std::int32_t etid, std::int32_t tierIndex, const GrantList& grants) {
    const std::int32_t experience =
        ComponentsOf(LocalPlayer(), KnownETs::FeaturePlayerLevel).level_config().xp_currency_id();
    const GrantList sums = SumResourceGrants(grants);
    const auto granted = std::ranges::find(sums, experience, &schema::Grant::grant_subject_id);
    Stats::Count(StatsAction::achievements_claim, StatsProp::entity_template_name,
                 LocalPlayer().GetEntityTemplateName(etid), StatsProp::achievement_milestone, tierIndex,
                 StatsProp::xp_granted, granted == sums.end() ? 0 : granted->grant_amount());
}

void LogCommunicationStats(std::int32_t etid) {
    Stats::Count(StatsAction::achievements_communication, StatsProp::entity_template_name,
                 LocalPlayer().GetEntityTemplateName(etid), StatsProp::achievement_milestone,
                 GetMaxClaimableTierIndex(LocalPlayer(), etid));
}

}

// Meant to run once, since the lists are only appended to. A season goes into allAchievementEts_
// alone: that is enough to get its state created and to find its unclaimed prize later, while its
// running time is the seasonal manager's matter. A group etid of 0 means that the achievement
// stands alone.
void AchievementsManager::Init() {
    for (const schema::EntityTemplate* et : LocalPlayer().GetEntityTemplatesByTag(schema::Achievement)) {
        const std::int32_t etid = et->entity_template_id();
        allAchievementEts_.push_back(etid);
        if (et->components().has_seasonal_achievement()) continue;
        if (const std::int32_t groupEtid = et->components().achievement().achievement_group_etid())
            JoinGroup(groupEtid, etid);
        else achievementEts_.push_back(etid);
    }
    remoteConfigUpdated_ = ServiceLocator::ViewEvents->Subscribe(
        schema::ViewEvent::kRemoteConfigUpdated, [this](const auto&) { OnRemoteConfigUpdated(); });
    UpdateManager::Register(*this);
}

// The first member creates the group, later ones join it. Without a timetable no group is stored,
// so each further member logs the error again, and its goal stays in allAchievementEts_ only.
void AchievementsManager::JoinGroup(std::int32_t groupEtid, std::int32_t etid) {
    const auto known =
        std::ranges::find(achievementGroups_, groupEtid, &AchievementGroup::achievementGroupEtid);
    if (known != achievementGroups_.end()) known->achievementEtids.push_back(etid);
    else if (const AchievementGroup group{groupEtid, {etid}}; group.HasTimetable())
        achievementGroups_.push_back(group);
    else log.Error("There is no achievement group with a timetable and the etid ", groupEtid);
}

// Update comes round again while DoUpdate may still wait for a command. The flag skips those
// rounds, so two passes never overlap.
void AchievementsManager::Update() {
    if (!isUpdating_) TaskExtensions::WrapErrors(DoUpdate());
}

QCoro::Task<> AchievementsManager::DoUpdate() {
    // Keeps the manager alive while the coroutine is suspended. This needs a manager owned by a
    // shared_ptr; shared_from_this throws otherwise.
    const auto self = shared_from_this();
    isUpdating_ = true;
    // Clears the flag on the early return and after an exception too; otherwise one failed pass
    // would stop the updates for good.
    const QScopeGuard done([this] { isUpdating_ = false; });

    const bool wasReady = isReady_;
    // Once true it stays true. A reported "no new day" also fulfils the condition, as has_value
    // asks only whether there was a report; this also makes it valid to read *isNewDay_ below.
    isReady_ = isReady_ || (hasRemoteConfig_ && isNewDay_.has_value() &&
                            Feature::IsUnlocked(KnownETs::FeatureAchievements));
    if (!isReady_) co_return;
    // Comes before the visit is scored, so that missing states exist and a lapsed streak has
    // fallen back when the new day counts.
    if (!wasReady || *isNewDay_) co_await CheckAchievements();
    // The mark is cleared before the first wait. The visit is thus scored once, and a new day
    // reported during the wait sets it again for the next pass. The saved flag is cleared last, so
    // it isn't touched if scoring throws.
    if (std::exchange(*isNewDay_, false)) {
        co_await TryScore(schema::OpenAppNewDay, std::nullopt, 1);
        co_await PlayerCommand::Enqueue(SetFlagCommand::Create(std::string(SavedFlags::UncountedVisit), 0));
    }
    // Runs on every pass, not just on a new day, because groups follow their own timetables. The
    // loop holds references into the vector across waits, so no group may be added after Init.
    for (const AchievementGroup& group : achievementGroups_)
        if (group.IsRefreshDue()) co_await group.RefreshGroup();
}

// A score that is to fall back at a midnight does so once the player's own day has begun after it: whoever
// flies west keeps a streak.
QCoro::Task<> AchievementsManager::CheckAchievements() {
    for (const std::int32_t etid : allAchievementEts_) {
        if (!LocalPlayer().Record().achievement_states().contains(etid))
            co_await PlayerCommand::Enqueue(CreateAchievementStateCommand::Create(etid));
        // Read after the wait above, so that a state created just now is seen. A score of 0 has
        // nothing to lose and sends no reset.
        const schema::AchievementState& state = GetAchievementState(LocalPlayer(), etid);
        if (GetAchievement(etid).has_end_of_day() && state.score() > 0 &&
            GameTime::NowToday() >= ToLocalTime(ToDateTime(state.reset_at())))
            co_await PlayerCommand::Enqueue(ResetAchievementScoreCommand::Create(etid));
    }
}

// --- Questions

const AchievementGroup* AchievementsManager::GetFirstActiveAchievementGroup() const {
    // The pointer leads into achievementGroups_ and holds as long as that vector isn't changed. Of
    // several open groups the first one added wins.
    const auto group = std::ranges::find_if(achievementGroups_, &AchievementGroup::IsOpen);
    return group == achievementGroups_.end() ? nullptr : &*group;
}

// Needs no check of its own for readiness: until then IsAchievementActive is false for each etid,
// and the list ends up empty.
std::vector<std::int32_t> AchievementsManager::GetActiveAchievements() const {
    std::vector<std::int32_t> active = achievementEts_;
    std::erase_if(active, [this](std::int32_t etid) { return !IsAchievementActive(etid); });
    return active;
}

// A group due for a refresh is left out, so a goal whose time is up can't be scored in the moments
// before DoUpdate replaces it.
std::vector<std::int32_t> AchievementsManager::GetActiveGroupAchievements() const {
    if (!isReady_) return {};
    std::vector<std::int32_t> active;
    for (const AchievementGroup& group : achievementGroups_)
        if (const std::int32_t etid = group.ActiveAchievementEtid();
            etid != 0 && !group.IsRefreshDue() && ComponentsOf(LocalPlayer(), etid).has_achievement())
            active.push_back(etid);
    return active;
}

std::vector<std::int32_t> AchievementsManager::GetAllActiveAchievements() const {
    if (!isReady_) return {};
    std::vector<std::int32_t> active = GetActiveAchievements();
    std::ranges::copy(GetActiveGroupAchievements(), std::back_inserter(active));
    if (const auto* season = ServiceLocator::SeasonalAchievements->GetActiveSeasonalAchievement())
        active.push_back(season->etid);
    return active;
}

// Takes away from all achievements those that stand alone, those still running and those without a
// tier to claim. A daily goal that was replaced before its prize was taken is left over, and drops
// out once nothing on it can be claimed.
std::vector<std::int32_t> AchievementsManager::GetUnclaimedPastGoals() const {
    const std::vector<std::int32_t> running = GetAllActiveAchievements();
    std::vector<std::int32_t> unclaimed = allAchievementEts_;
    std::erase_if(unclaimed, [&](std::int32_t etid) {
        return std::ranges::count(achievementEts_, etid) > 0 || std::ranges::count(running, etid) > 0 ||
               !IsAchievementTierClaimable(etid);
    });
    return unclaimed;
}

std::vector<std::int32_t> AchievementsManager::GetAchievementNotifications() const {
    std::vector<std::int32_t> untold = GetAllActiveAchievements();
    std::ranges::copy(GetUnclaimedPastGoals(), std::back_inserter(untold));
    // Compares tiers, not achievements: with tier 2 claimable and a stored index of 1 the player
    // is told again, and with an index of 2 no longer.
    std::erase_if(untold, [this](std::int32_t etid) {
        return !IsAchievementTierClaimable(etid) ||
               GetMaxClaimableTierIndex(LocalPlayer(), etid) <=
                   GetAchievementState(LocalPlayer(), etid).notif_tier_index();
    });
    return untold;
}

// The two lists share no etid, because past goals leave out the running ones, so nothing is
// counted twice. Past goals are claimable already and need no second check.
std::int32_t AchievementsManager::GetNumClaimableAchievements() const {
    const auto claimable = std::ranges::count_if(
        GetAllActiveAchievements(), [this](std::int32_t etid) { return IsAchievementTierClaimable(etid); });
    return Saturate(claimable + std::ssize(GetUnclaimedPastGoals()));
}

bool AchievementsManager::IsAchievementActive(std::int32_t etid) const {
    return isReady_ && RequirementManager::CheckRequirements(GetAchievement(etid).requirements(),
                                                             LocalPlayer(), GameTime::Now());
}

bool AchievementsManager::IsAchievementTierClaimable(std::int32_t etid) const {
    return isReady_ && ClaimAchievementTierRewardsCommand::CanClaim(LocalPlayer(), etid);
}

bool AchievementsManager::IsAchievementComplete(std::int32_t etid) const {
    return isReady_ && IsComplete(LocalPlayer(), etid);
}

bool AchievementsManager::IsAchievementNew(std::int32_t etid, std::int32_t days) const {
    const DateTime created = ToDateTime(GetAchievementState(LocalPlayer(), etid).created_at());
    // The limit is exclusive: with 3 days, an achievement created 2 days ago is new and one
    // created 3 days ago isn't.
    return GetAchievement(etid).is_new() && TimeUtils::GetDaysSince(created, GameTime::Now()) < days;
}

std::string AchievementsManager::GetDescriptionString(std::int32_t etid) const {
    const schema::AchievementTierGoal* goal = GetCurrentTierGoal(LocalPlayer(), etid);
    const schema::LocalizationKey& description = GetAchievement(etid).presentation().description();
    return Loc::alize(description.sheet(), description.key(),
                      {{"score", std::to_string(goal ? goal->score() : 0)},
                       {"score_desc", goal && goal->has_score_desc() ? Loc::alize(goal->score_desc()) : ""}});
}

// --- Actions

QCoro::Task<std::vector<AchievementScoreResult>> AchievementsManager::TryScore(
    schema::AchievementScoreActionType action, AchievementScoreValues values, std::int32_t scoreInc) {
    std::vector<AchievementScoreResult> results;
    // The list is a copy made before the first command, so an achievement that a command finishes
    // or unlocks doesn't disturb the loop.
    for (const std::int32_t etid : GetAllActiveAchievements()) {
        const schema::AchievementComponent& achievement = GetAchievement(etid);
        const auto scoreLeft = FindScoreLeft(etid);
        if (!scoreLeft || achievement.score_action().type() != action) continue;

        if (auto result = CheckScoreRequirements(achievement.score_action(), values, LocalPlayer())) {
            result->achievementEtid = etid;
            result->scoreBefore = GetAchievementState(LocalPlayer(), etid).score();
            // An increment from the requirements goes before the caller's, and both stop at the
            // last goal: with none from the requirements, 5 from the caller and 3 left, the score
            // rises by 3.
            result->scoreInc = std::min(result->scoreInc > 0 ? result->scoreInc : scoreInc, *scoreLeft);
            co_await PlayerCommand::Enqueue(ScoreAchievementCommand::Create(etid, result->scoreInc));
            results.push_back(std::move(*result));
        } else if (achievement.has_didnt_score()) {
            // For an achievement with didnt_score, a matching action that misses the requirements
            // costs the score. Actions of another type were skipped above and cost nothing.
            co_await PlayerCommand::Enqueue(ResetAchievementScoreCommand::Create(etid));
        }
    }
    co_return results;
}

QCoro::Task<std::optional<GrantList>> AchievementsManager::ClaimAchievementTierRewards(std::int32_t etid) {
    if (!isReady_) co_return std::nullopt;
    // A copy, not a reference: the claim changes the state, and the statistics need the tier that
    // was claimed.
    const schema::AchievementState before = GetAchievementState(LocalPlayer(), etid);
    if (!IsAchievementTierClaimable(etid)) {
        log.Error("The tier is not claimable et:", LocalPlayer().GetEntityTemplateName(etid),
                  ", tier_index:", before.tier_index(), ", score:", before.score());
        co_return std::nullopt;
    }
    const PlayerCommandResult result =
        co_await PlayerCommand::Enqueue(ClaimAchievementTierRewardsCommand::Create(etid));
    // A failed command gives none and logs no statistics. A successful one gives a list even if it
    // is empty, so callers can tell the two apart.
    if (!Succeeded(result)) co_return std::nullopt;
    LogClaimStats(etid, before.tier_index(), GetGrants(result));
    co_return GetGrants(result);
}

QCoro::Task<> AchievementsManager::AchievementNotificationSeen(std::int32_t etid) {
    co_await PlayerCommand::Enqueue(AchievementNotificationSeenCommand::Create(etid));
    LogCommunicationStats(etid);
}

void AchievementsManager::ScheduleLocalNotifications(const ScheduleReminder& schedule) const {
    if (const AchievementGroup* group = GetFirstActiveAchievementGroup(); group && isReady_)
        group->ScheduleLocalNotifications(schedule);
}

void AchievementsManager::LogLevelUpStats(std::int32_t newLevel) {
    Stats::Count(StatsAction::achievements_level_up, StatsProp::new_value, newLevel);
}

void AchievementsManager::LogViewScreenStats(std::string source) {
    Stats::Count(StatsAction::achievements_view_screen, StatsProp::source, std::move(source));
}

}
