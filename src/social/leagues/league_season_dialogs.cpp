/*
 * Runs the tutorial that comes before a player's league seasons and the slides that close one. The
 * tutorial keeps two saved flags, one for having been shown and one for having been read, and the
 * second decides whether it can be closed. The rewards dialog keeps a copy of the season's result,
 * loads the standings, and then moves from slide to slide on each accepted click, claiming the
 * chest on the way. Closing it opens the league's dialog.
 */
#include "social/leagues/league_season_dialogs.h"

#include <ranges>

#include "analytics/adjust_manager.h"
#include "commands/pipeline/command_result.h"
#include "commands/session/flag_commands.h"
#include "commands/social/league_commands.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/haptics_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_dialog.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;
using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Game.LeagueRewardsDialog");

const QmlType<LeagueTutorialDialog> tutorialRegistered;
const QmlType<LeagueRewardsDialog> rewardsRegistered;

constexpr auto FadeTime = 500ms;
constexpr int MostRewards = 5;  // that there is room for; a chest may pay more

// What attribution hears of a season, by the tier that it led to.
struct Milestones {
    // FireLeagueEvents unpacks these fields by position, so their order matters there.
    std::string_view tierId;
    std::optional<AdjustEvent> reached;
    AdjustEvent highPosition;
    std::optional<AdjustEvent> topPosition = {};
};

using enum AdjustEvent;
constexpr Milestones AllMilestones[] = {
    {"Beginner2", {}, top_5_beginner_2},
    {"Beginner3", league_beginner3, top_5_beginner_3},
    {"Rookie1", league_rookie1, top_5_rookie_1},
    {"Rookie2", league_rookie2, top_5_rookie_2},
    {"Rookie3", league_rookie3, top_5_rookie_3},
    {"Pro1", league_pro1, top_5_professional_1},
    {"Pro2", league_pro2, top_5_professional_2},
    {"Pro3", league_pro3, top_5_professional_3},
    {"Genius", league_genius1, top_5_genius_1},
    {"Genius2", league_genius2, top_5_genius_2},
    {"Genius3", league_genius3, top_5_genius_3},
    {"Champion", league_champion, top_5_champion, top_1_champion},
};

// Someone who lands in Rookie1 at position 3 sends league_rookie1 and top_5_rookie_1; a new
// Champion at position 1 sends all three of that row. A tier that isn't in the table sends
// nothing.
void FireLeagueEvents(const LeagueReward& performance) {
    const auto milestones = std::ranges::find(AllMilestones, performance.newLeague, &Milestones::tierId);
    if (milestones == std::end(AllMilestones)) return;
    const auto isSet = [](std::optional<AdjustEvent> event) {
        // An event without a configured key is skipped, just like one that the table leaves out.
        return event && !AdjustManager::GetEventKey(NameOf(*event)).empty();
    };
    const auto& [tierId, reached, high, top] = *milestones;
    AdjustManager& adjust = *ServiceLocator::Adjust;
    // Reaching a tier is logged through LogEventOnce, while a good position may be logged again in
    // a later season.
    if (isSet(reached)) adjust.LogEventOnce(*reached);
    if (isSet(high) && performance.position <= 5) adjust.LogEvent(high);
    if (isSet(top) && performance.position <= 1) adjust.LogEvent(*top);
}

}

// --- The tutorial

QCoro::Task<> LeagueTutorialDialog::Display() {
    return ShowDialog<LeagueTutorialDialog>("UI/Leagues/LeaguesTutorialDialog");
}

bool LeagueTutorialDialog::WasShown() {
    return GameState::Player->GetFlag(SavedFlags::LeaguesTutorialShown) > 0;
}

void LeagueTutorialDialog::Show() {
    if (!WasShown()) SetFlagCommand::Send(SavedFlags::LeaguesTutorialShown, 1);
    // Having been shown isn't enough: a player who left halfway must still read to the end next
    // time.
    canClose_ = GameState::Player->GetFlag(SavedFlags::LeaguesTutorialRead) > 0;
    if (!canClose_) Stats::Count(StatsAction::leagues_start_tutorial);
}

void LeagueTutorialDialog::OnComplete() {
    // Show has already set canClose_ for those who read it on an earlier occasion, so they stop
    // here as well.
    if (std::exchange(canClose_, true)) return;  // turning back and forth earns nothing more
    emit changed();
    SetFlagCommand::Send(SavedFlags::LeaguesTutorialRead, 1);
    ServiceLocator::Leagues->EarnTutorialPoints();
    Stats::Count(StatsAction::leagues_complete_tutorial);
}

void LeagueTutorialDialog::OnEscapePressed() {
    if (canClose_) Close();
}

// --- A season's end

QCoro::Task<> LeagueRewardsDialog::Display(LeagueReward performance) {
    return ShowDialog<LeagueRewardsDialog>("UI/Leagues/LeagueRewardsDialog", std::move(performance));
}

void LeagueRewardsDialog::Show(const LeagueReward& performance) {
    log.Info("Showing league rewards for season ", performance.season);
    // The copy must be made before BeginLoad, which reads it, as do the later slides, long after
    // the argument was passed.
    performance_ = performance;
    outcome_ = performance.didPromote ? "promoted" : performance.didDemote ? "demoted" : "stayed";
    position_ = performance.position;
    newTierId_ = ToQt(performance.newLeague);
    newTierName_ = LeagueName(performance.newLeague);
    me_ = ShownProfile::Mine();
    // A chest needs both something in it and an icon; otherwise the path stays empty.
    if (const auto& tier = performance.reward; tier && !tier->rewards.empty() && !tier->iconPrefab.empty())
        chest_ = ToQt("UI/Leagues/Chests/" + tier->iconPrefab);
    BeginLoad();
    FireLeagueEvents(performance);
}

ScreenTask LeagueRewardsDialog::BeginLoad() {
    if (performance_.finalLeaderboard) {
        const LeagueTier* tier =
            ServiceLocator::Leagues->Service().GetLeagueTier(performance_.completedLeague);
        // A missing tier is only logged: the standings are still loaded, with a null tier.
        if (!tier) log.Error("Failed to get tier config");
        rows_.Populate(co_await LoadLeagueStandings(this, *performance_.finalLeaderboard, tier));
    }
    // Comes after the wait, so that the rows are there before a slide can show them.
    Turn(Slide::Intro);
    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
}

// Relies on the order of the enum. With a leaderboard and a reward the way is Intro,
// FinalLeaderboard, RewardPreview, RewardDetails, NextSeason; with neither, Intro leads straight
// to NextSeason.
LeagueRewardsDialog::Slide LeagueRewardsDialog::NextSlide() const {
    if (slide_ < Slide::FinalLeaderboard && performance_.finalLeaderboard) return Slide::FinalLeaderboard;
    if (slide_ < Slide::RewardPreview && performance_.reward) return Slide::RewardPreview;
    return slide_ == Slide::RewardPreview ? Slide::RewardDetails : Slide::NextSeason;
}

ScreenTask LeagueRewardsDialog::Continue() {
    const Action action = BeginAction();
    // Clicks do nothing while a slide fades out, or before the first one is there.
    if (!action || slide_ == Slide::None) co_return;
    if (slide_ == Slide::NextSeason) co_return Close();

    const Slide next = NextSlide();
    // The claim is awaited before the turn, so the details open with the rewards already filled
    // in.
    if (next == Slide::RewardDetails) co_await ClaimChest();
    // The season is marked as seen on the way to the last slide, not when the dialog opens. The
    // dialog doesn't wait for the reply.
    if (next == Slide::NextSeason) WrapErrors(ServiceLocator::Leagues->MarkLeagueRewardSeen(performance_));
    // None lets the old slide fade for half a second before the next one appears.
    Turn(Slide::None);
    co_await Delay(FadeTime);
    Turn(next);
}

ScreenTask LeagueRewardsDialog::ClaimChest() {
    ServiceLocator::Haptics->PlayExpression(HapticsExpression::NotificationSuccess);
    ServiceLocator::Sound->PlayClip("ChestOpen");
    // The reward is there for certain: RewardDetails follows only RewardPreview, which NextSlide
    // picks only when there is one.
    const PlayerCommandResult result = co_await PlayerCommand::Enqueue(ClaimLeagueRewardsCommand::Create(
        performance_.season, performance_.position, performance_.note, performance_.reward->rewards));
    // Shows what the reply granted rather than what was configured, and cuts just the display: of
    // seven grants, five are listed.
    for (const schema::Grant& grant : GetGrants(result) | std::views::take(MostRewards))
        rewards_ << QVariant::fromValue(RewardLineItem::Render(&grant));
}

void LeagueRewardsDialog::Turn(Slide slide) {
    // ClaimChest fills rewards_ without a signal of its own; the one sent here follows it.
    slide_ = slide;
    emit changed();
}

void LeagueRewardsDialog::OnClosing() { WrapErrors(LeagueDialog::Display("end_week_sequence")); }

}

#include "moc_league_season_dialogs.cpp"
