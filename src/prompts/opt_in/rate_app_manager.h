#pragma once

#include <QCoroTask>

namespace Zedoza::Game {

enum class RateAppResult { DidNotPrompt, SoftSkip, SoftAccept };

// Asks for a rating in two steps: the game's own prompt and, after five stars, the store's.
class IRateAppManager {
public:
    virtual ~IRateAppManager() = default;

    // Whoever has accepted isn't asked again until the operators raise "rate_app_version".
    QCoro::Task<RateAppResult> PromptForRating();
    virtual void NativePromptForRating() = 0;  // doesn't wait for the store
};

class AndroidRateAppManager final : public IRateAppManager {
public:
    void NativePromptForRating() override;
};

}
