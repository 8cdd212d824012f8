/*
 * Pairs checks for event prizes, league rewards and the league tutorial with the functions that
 * open their dialogs. The checks only look; the openers for prizes and rewards search again,
 * because what was found may be gone by then. PrizesPrompted in the event manager links the two
 * sides for events, recording which prizes have been offered.
 */
#include "prompts/contest_prompts.h"

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "runtime/service_locator.h"
#include "social/events/event_rewards_dialog.h"
#include "social/events/game_event_manager.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_season_dialogs.h"

namespace Zedoza::Game {

using AdPromptResult = AdTuningComponent::AdPromptResult;

static bool IsInALeague() {
    const auto& leagues = ServiceLocator::Leagues;
    return leagues && leagues->IsTakingPart() && Feature::IsUnlocked(KnownETs::FeatureLeagues);
}

static std::optional<std::int64_t> FindUntriedPrize() {
    const auto& events = ServiceLocator::Events;
    if (!events) return {};
    // Takes the first claimable event not offered yet: with 7 and 9 claimable and 7 already
    // offered, it answers 9.
    for (const std::int64_t id : events->CheckForClaimableEvents(false))
        if (!events->PrizesPrompted.contains(id)) return id;
    return {};
}

AdPromptResult GetEventRewards(InterstitialResult&) {
    return {FindUntriedPrize().has_value(), "Event Rewards"};
}

AdPromptResult GetLeagueRewardsPrompt(InterstitialResult&) {
    // IsInALeague has to come first, as it rules out null leagues.
    return {IsInALeague() && ServiceLocator::Leagues->GetFirstUnclaimedReward(), "League rewards"};
}

AdPromptResult GetLeagueRewardsTutorialPrompt(InterstitialResult&) {
    return {IsInALeague() && Feature::IsUnlocked(KnownETs::FeatureLeaguesTutorialPrompt) &&
                !LeagueTutorialDialog::WasShown(),
            "League Tutorial Prompt"};
}

QCoro::Task<bool> OpenEventRewards(const InterstitialResult&) {
    const auto id = FindUntriedPrize();
    if (!id) co_return false;
    // Noted before the dialog opens, so a prize left unclaimed there isn't found again and offered
    // over and over.
    ServiceLocator::Events->PrizesPrompted.insert(*id);
    co_await EventRewardsDialog::Display(*id);
    co_return true;
}

QCoro::Task<bool> OpenLeagueRewards(const InterstitialResult&) {
    const std::optional<LeagueReward> reward = ServiceLocator::Leagues->GetFirstUnclaimedReward();
    if (reward) co_await LeagueRewardsDialog::Display(*reward);
    co_return reward.has_value();
}

QCoro::Task<bool> OpenLeagueTutorial(const InterstitialResult&) {
    co_await LeagueTutorialDialog::Display();
    co_return true;
}

}
