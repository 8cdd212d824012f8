#pragma once

#include "prompts/interstitial_planner.h"

namespace Zedoza::Game {

// Something that the planner may show, known by its feature's template.
struct Prompt {
    std::int32_t EntityTemplateId;
    // Whether it applies now, and why. It may note in the result what it has chosen.
    AdTuningComponent::AdPromptResult (*Check)(InterstitialResult& result);
    // The result outlives the task.
    QCoro::Task<bool> (*Open)(const InterstitialResult& result);
};

const Prompt* FindPrompt(std::int32_t entityTemplateId);  // null: it is never chosen

}
