#pragma once

#include "prompts/interstitial_planner.h"

// The planner's rows for adverts and for tracking.
namespace Zedoza::Game {

AdTuningComponent::AdPromptResult GetAdPrompt(InterstitialResult&);
AdTuningComponent::AdPromptResult GetHighCpmAdPrompt(InterstitialResult&);
QCoro::Task<bool> DoAdPrompt(const InterstitialResult& result);  // answers false

QCoro::Task<bool> DoAttPrompt(const InterstitialResult& result);  // answers whether the player went on

}
