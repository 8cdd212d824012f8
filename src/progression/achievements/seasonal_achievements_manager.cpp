/*
 * Turns the season templates into dated runs and answers which one the player is in, which could
 * start and which has ended. The player's record names one run by etid and start year;
 * FindPlayersSeason looks it up, and the questions about the active and the ended season build on
 * it. A start goes from the startable runs through a command into that record. Results are
 * pointers into seasons_, which Init fills, so they hold as long as that vector isn't changed.
 */
#include "progression/achievements/seasonal_achievements_manager.h"

#include <algorithm>
#include <chrono>

#include "commands/progression/season_commands.h"
#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/achievement_tiers.h"
#include "player/features/seasons.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

namespace {

constexpr auto AchievementKind = schema::SeasonalAchievementEventType_Achievement;
constexpr auto LeaderboardKind = schema::SeasonalAchievementEventType_Leaderboard;
// Reminders for seasons that start later than this are not scheduled yet.
constexpr std::chrono::days FarthestAnnouncement(60);

bool IsGateOpen() { return Feature::IsUnlocked(KnownETs::FeatureSeasonalAchievements); }

const schema::AchievementState& GetState(const SeasonalAchievement& season) {
    return AchievementTiers::GetAchievementState(*GameState::Player, season.etid);
}

bool IsComplete(const SeasonalAchievement& season) {
    return AchievementTiers::IsComplete(*GameState::Player, season.etid);
}

// The start belongs to the season, the end doesn't. FindEndedSeason takes over at exactly the end,
// so no moment lies between running and ended.
bool IsRunning(const SeasonalAchievement& season) {
    return season.startTimeUtc <= GameTime::Now() && GameTime::Now() < season.EndTimeUtc();
}

// Excludes one locale and lets the others pass, so a season bound to neither runs everywhere.
// Without a known country the player counts as outside the USA.
bool RunsInPlayersCountry(const SeasonalAchievement& season) {
    const auto locale = season.SeasonalComponent().locale();
    const bool isInUsa = GameState::GeoIp && GameState::GeoIp->country() == "United States";
    return locale !=
           (isInUsa ? schema::SeasonalAchievementLocale_NotUSA : schema::SeasonalAchievementLocale_USA);
}

}

const schema::SeasonalAchievementComponent& SeasonalAchievement::SeasonalComponent() const {
    return ComponentsOf(*GameState::Player, etid).seasonal_achievement();
}

// The etid alone isn't enough: a yearly season has three runs with the same etid, told apart by
// their start year.
bool SeasonalAchievement::IsPlayers() const {
    const auto& active = GameState::Player->Record().seasonal_achievement_state().active_state();
    return active.etid() == etid && active.start_date_year() == startYear;
}

// The achievement state is kept by etid, not by year. Without the check for the player's own run,
// an extension would also move the end of the same season's other years.
DateTime SeasonalAchievement::EndTimeUtc() const {
    if (IsPlayers() && GetState(*this).seasonal_did_extend())
        return ToDateTime(GetState(*this).seasonal_extended_end_timestamp());
    return startTimeUtc + std::chrono::seconds(SeasonalComponent().duration_seconds());
}

void SeasonalAchievementsManager::Init() {
    const int thisYear = static_cast<int>(DateTimeExtensions::CalendarDay(GameTime::Now()).year());
    for (const schema::EntityTemplate* et :
         GameState::Player->GetEntityTemplatesByTag(schema::SeasonalAchievement, true)) {
        if (!et->components().has_seasonal_achievement() || !et->components().has_feature()) continue;
        const schema::SeasonalAchievementComponent& component = et->components().seasonal_achievement();
        // Last year's run is needed for a season that begins in late December and still runs in
        // January, next year's for reminders that reach past New Year. A season that doesn't
        // repeat gets the single year of its start date.
        if (component.repeat_yearly())
            for (const int year : {thisYear - 1, thisYear, thisYear + 1}) AddSeason(*et, year);
        else AddSeason(*et, component.start_date().year());
    }
}

void SeasonalAchievementsManager::AddSeason(const schema::EntityTemplate& et, std::int32_t year) {
    if (const auto start = Seasons::GetStart(et.components().seasonal_achievement(), year))
        seasons_.push_back({et.entity_template_id(), year, *start});
    else
        Logger("Zedoza.Game.SeasonalAchievementsManager")
            .Error("The season ", et.entity_template_id(), " has no start date");
}

// Doesn't look at the time, so the season found may be running or over. If the season's own
// feature is locked, the player counts as having none.
const SeasonalAchievement* SeasonalAchievementsManager::FindPlayersSeason() const {
    const auto season = std::ranges::find_if(seasons_, &SeasonalAchievement::IsPlayers);
    return season != seasons_.end() && Feature::IsUnlocked(season->etid) ? &*season : nullptr;
}

// --- The start

std::vector<SeasonalAchievementsManager::Startable>
SeasonalAchievementsManager::GetStartableSeasonalAchievements(bool ignoreGate) const {
    if (!ignoreGate && !IsGateOpen()) return {};
    // One season at a time: while the player's own is running, no other can start. One that has
    // ended doesn't block the next.
    if (const auto* own = FindPlayersSeason(); own && IsRunning(*own)) return {};

    std::vector<Startable> startable;
    for (const SeasonalAchievement& season : seasons_) {
        if (!IsRunning(season) || !Feature::IsUnlocked(season.etid) || !RunsInPlayersCountry(season))
            continue;
        if (const auto eventInstanceId = FindEventInstanceId(season))
            startable.push_back({&season, *eventInstanceId});
    }
    return startable;
}

// A leaderboard needs an event that lasts as long as it does.
std::optional<std::int64_t> SeasonalAchievementsManager::FindEventInstanceId(
    const SeasonalAchievement& season) const {
    // Here -1 means that no event is needed. It is still a value, so the season stays startable,
    // whereas an empty result drops it from the list.
    if (season.SeasonalComponent().event_type() != LeaderboardKind) return -1;
    if (!Events) return {};
    // The event must cover the whole run: for a season from day 3 to day 10, an event from day 1
    // to day 12 will do, one from day 4 to day 12 won't.
    for (const ISeasonalEvents::Event& event : Events->GetActiveSeasonalEvent(season.SeasonalComponent()))
        if (event.start <= season.startTimeUtc && event.end >= season.EndTimeUtc()) return event.uniqueId;
    return {};
}

void SeasonalAchievementsManager::CheckAndStartSeasonalAchievement() const {
    // Starts the first season that the command accepts and stops there, so the order of seasons_
    // decides between several. The command isn't awaited: the season may not be active yet when
    // this returns.
    for (const auto& [season, eventInstanceId] : GetStartableSeasonalAchievements()) {
        if (!ActivateSeasonalAchievementCommand::CanActivate(*GameState::Player, season->etid,
                                                             eventInstanceId, season->startYear))
            continue;
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(
            ActivateSeasonalAchievementCommand::Create(season->etid, eventInstanceId, season->startYear)));
        return;
    }
}

// --- While it runs

const SeasonalAchievement* SeasonalAchievementsManager::GetActiveSeasonalAchievement(bool ignoreGate) const {
    const SeasonalAchievement* season = FindPlayersSeason();
    if (!season || !IsRunning(*season) || (!ignoreGate && !IsGateOpen())) return nullptr;
    // A finished achievement season counts as no longer active, even before its end. A leaderboard
    // stays active until its time is up.
    return season->SeasonalComponent().event_type() == AchievementKind && IsComplete(*season) ? nullptr
                                                                                              : season;
}

bool SeasonalAchievementsManager::IsVisible() const {
    return GetActiveSeasonalAchievement() || !GetStartableSeasonalAchievements().empty();
}

// --- After the end

const SeasonalAchievement* SeasonalAchievementsManager::FindEndedSeason(
    schema::SeasonalAchievementEventType kind) const {
    // The end includes an extension, so a season that was extended is ended only when the added
    // time has run out too.
    const SeasonalAchievement* season = FindPlayersSeason();
    return season && season->SeasonalComponent().event_type() == kind &&
                   GameTime::Now() >= season->EndTimeUtc()
               ? season
               : nullptr;
}

const SeasonalAchievement* SeasonalAchievementsManager::ShouldShowExtendDialog() const {
    const SeasonalAchievement* season = FindEndedSeason(AchievementKind);
    if (!season) return nullptr;
    const schema::SeasonalAchievementComponent& terms = season->SeasonalComponent();
    // With an allowance of 3 days the offer stands from the end up to and including the moment 3
    // days later.
    const bool isOffered =
        terms.allow_last_chance() && Seasons::HasLastChanceTerms(terms) &&
        GameTime::Now() <= season->EndTimeUtc() + std::chrono::days(terms.last_chance_allowance_days());
    // An extension is offered once, and only to a player who has begun the season but not finished
    // it.
    const bool isOfUse = !GetState(*season).seasonal_did_extend() &&
                         Seasons::HasProgress(GetState(*season)) && !IsComplete(*season);
    return isOffered && isOfUse &&
                   GameState::Player->GetFlag(SavedFlags::SeasonLastChanceSeen(season->etid)) < 1
               ? season
               : nullptr;
}

// Follows a used extension that still didn't lead to the goal. ShouldShowExtendDialog requires the
// opposite of seasonal_did_extend, so the two dialogs can't both be due.
const SeasonalAchievement* SeasonalAchievementsManager::ShouldShowEndedDialog() const {
    const SeasonalAchievement* season = FindEndedSeason(AchievementKind);
    return season && GetState(*season).seasonal_did_extend() && !IsComplete(*season) ? season : nullptr;
}

QCoro::Task<const SeasonalAchievement*> SeasonalAchievementsManager::ShouldRewardLeaderboardEvent() {
    // Both copies last across the wait below: the manager keeps seasons_ and thus the season
    // pointer valid, and both checks of CanReward ask the same player.
    const auto self = shared_from_this();
    const auto player = GameState::Player;
    const SeasonalAchievement* season = FindEndedSeason(LeaderboardKind);
    if (!season || !Events || !SeasonalLeaderboardCommand::CanReward(*player, season->etid))
        co_return nullptr;

    const auto standing = co_await Events->GetStanding(
        player->Record().seasonal_achievement_state().leaderboards().at(season->etid).event_instance_id());
    // Asked again because the reward may have been taken while the standing was on its way.
    if (!standing || !SeasonalLeaderboardCommand::CanReward(*player, season->etid)) co_return nullptr;
    // Both thresholds belong to the tier: from 1 to 10, rank 10 wins and rank 11 doesn't. A
    // negative rank wins nothing. A winner's season is returned without setting the flag, so it
    // comes up again for as long as CanReward allows.
    for (const ISeasonalEvents::PrizeTier& tier : standing->prizeTiers)
        if (standing->rank >= 0 && standing->rank >= tier.startThreshold &&
            standing->rank <= tier.endThreshold)
            co_return season;

    // Without a prize the end is reported once: the flag is set along with the first answer and
    // silences later ones.
    if (player->GetFlag(SavedFlags::SeasonEndSeen(season->etid)) > 0) co_return nullptr;
    SetFlagCommand::Send(SavedFlags::SeasonEndSeen(season->etid), 1);
    co_return season;
}

void SeasonalAchievementsManager::ScheduleLocalNotifs(const ScheduleReminder& schedule) const {
    if (!IsGateOpen()) return;
    const DateTime now = GameTime::Now();
    const auto remind = [&](DateTime time, const schema::LocalizationKey& text) {
        if (time > now) schedule(time, Loc::alize(text), "");
    };
    // Covers the other seasons as well as the player's own, so upcoming ones are announced too.
    for (const SeasonalAchievement& season : seasons_) {
        const DateTime end = season.EndTimeUtc();
        if (end < now || season.startTimeUtc > now + FarthestAnnouncement ||
            !Feature::IsUnlocked(season.etid))
            continue;
        const schema::SeasonalAchievementComponent& component = season.SeasonalComponent();
        // Stands before the check for completion, which cancels just the reminders about the end.
        // For a season that has already begun, remind drops this one because its time has passed.
        remind(season.startTimeUtc, component.start_notif());
        if (component.event_type() == AchievementKind && season.IsPlayers() && IsComplete(season)) continue;

        // With 86400 seconds the reminder comes one day before the end. As end includes an
        // extension, these reminders move along with it.
        for (const schema::SeasonalAchievementNotif& nearEnd : component.near_end_notifs())
            remind(end - std::chrono::seconds(nearEnd.seconds_before_end()), nearEnd.notif_loc());
        if (component.has_end_notif()) remind(end, component.end_notif());
    }
}

}
