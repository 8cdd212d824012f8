#pragma once

#include "prompts/interstitial_planner.h"

// The planner's rows of events and leagues.
namespace Zedoza::Game {

AdTuningComponent::AdPromptResult GetEventRewards(InterstitialResult&);
AdTuningComponent::AdPromptResult GetLeagueRewardsPrompt(InterstitialResult&);
AdTuningComponent::AdPromptResult GetLeagueRewardsTutorialPrompt(InterstitialResult&);

// The first two answer false where the prize has been collected meanwhile.
QCoro::Task<bool> OpenEventRewards(const InterstitialResult&);
QCoro::Task<bool> OpenLeagueRewards(const InterstitialResult&);
QCoro::Task<bool> OpenLeagueTutorial(const InterstitialResult&);

}
