/*
 * Asks for a rating and remembers an acceptance in a saved flag. PromptForRating compares that
 * flag with the configured version, shows the soft prompt and, after a yes, stores the flag before
 * it starts the store's flow, which runs on unawaited.
 */
#include "prompts/opt_in/rate_app_manager.h"

#include "commands/ads/ad_tracking_commands.h"
#include "commands/pipeline/command_result.h"
#include "commands/session/flag_commands.h"
#include "content/templates/known_ets.h"
#include "platform/review/store_review.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "prompts/opt_in/rate_app_soft_prompt_dialog.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

QCoro::Task<RateAppResult> IRateAppManager::PromptForRating() {
    const std::int32_t version = Environment::RateAppVersion();
    // Accepting at version 3 stores 4, and 4 > 3 ends later calls until the version reaches 4. A
    // player without the flag reads as -1.
    if (GameState::Player->GetFlag(SavedFlags::RateAppVersion, -1) > version)
        co_return RateAppResult::DidNotPrompt;

    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(
        RecordForcedInterstitialViewedCommand::Create("RateApp", KnownETs::FeatureRateApp)));
    if (!co_await RateAppSoftPromptDialog::Display()) co_return RateAppResult::SoftSkip;

    // The sum is made in 64 bits, so the largest version can't overflow before Saturate.
    co_await PlayerCommand::Enqueue(
        SetFlagCommand::Create(std::string(SavedFlags::RateAppVersion), Saturate(std::int64_t{version} + 1)));
    NativePromptForRating();
    co_return RateAppResult::SoftAccept;
}

static QCoro::Task<> DoNativeReview() {
    const ReviewErrorCode error = co_await StoreReview::Current().RequestReviewFlow();
    if (error != ReviewErrorCode::NoError) {
        Logger("Zedoza.Game.AndroidRateAppManager")
            .Error("Android Review Flow failed, error=", NameOf(error));
        co_return;
    }
    // Launching needs a successful request, hence the return above.
    co_await NextFrame();
    co_await StoreReview::Current().LaunchReviewFlow();
}

void AndroidRateAppManager::NativePromptForRating() { TaskExtensions::WrapErrors(DoNativeReview()); }

}
