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

AdPromptResult GetEventRewards(InterstitialResult&) {
    const auto& events = ServiceLocator::Events;
    return {events && !events->CheckForClaimableEvents(false).empty(), "Event Rewards"};
}

AdPromptResult GetLeagueRewardsPrompt(InterstitialResult&) {
    return {IsInALeague() && ServiceLocator::Leagues->GetFirstUnclaimedReward(), "League rewards"};
}

AdPromptResult GetLeagueRewardsTutorialPrompt(InterstitialResult&) {
    return {IsInALeague() && Feature::IsUnlocked(KnownETs::FeatureLeaguesTutorialPrompt) &&
                !LeagueTutorialDialog::WasShown(),
            "League Tutorial Prompt"};
}

QCoro::Task<bool> OpenEventRewards(const InterstitialResult&) {
    const std::vector<std::int64_t> ids = ServiceLocator::Events->CheckForClaimableEvents(false);
    if (!ids.empty()) co_await EventRewardsDialog::Display(ids.front());
    co_return !ids.empty();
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
