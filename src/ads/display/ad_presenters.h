#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>

#include "ads/mediation/video_ad_display_result.h"
#include "player/features/ad_tuning.h"
#include "runtime/logging/stats.h"
#include "ui/items/gameplay_pause.h"

// How a feature shows a full-screen advert. Meanwhile the battle stands, the sound is off and the loading
// screen takes all touches. One advert runs at a time: a second request is answered at once, unsuccessfully.
// Where adverts are simulated, a dialog stands in.
namespace Zedoza::Game {

struct SpawnRewardedVideo {
    // Grant the reward at once if the result says ShouldReward: the advert may still be on screen, and the
    // game may end behind it. A player who got no video has been told so by then. The source names the
    // feature, such as "ad_bag"; the reward is named for the statistics only.
    static QCoro::Task<VideoAdDisplayResult> Spawn(AdTuningComponent::AdPromptResult prompt,
                                                   std::string source, std::string rewardedCurrency = {},
                                                   std::int32_t rewardedAmount = -1);

    // After the reward, before whatever celebrates it.
    static QCoro::Task<> Closed();

    // Whether one can be offered now. That changes by itself: ask again twice a second.
    static bool IsAvailable();
    // The alert for a player who wants one while there is none.
    static QCoro::Task<> DisplayUnavailable();
    // The alert for a player who left one before its end; nothing after any other outcome.
    static QCoro::Task<> TellIfCutShort(VideoAdDisplayResult video);
};

struct SpawnInterstitial {
    // The trigger names the moment, such as "app_open".
    static QCoro::Task<VideoAdDisplayResult> Spawn(AdTuningComponent::AdPromptResult prompt,
                                                   std::string uniqueId, std::string trigger);
};

// Holds the battle and the sound while it lives, as long as a real advert has the screen.
class [[nodiscard]] AdvertSilence {
public:
    AdvertSilence();
    ~AdvertSilence();

private:
    GameplayPause pause_;
};

// From the request for a real one until it is answered; also the advert that greets a return.
bool IsVideoAdRunning();
// With an advert, a dialog or a tutorial: nothing may come unasked.
bool IsPlayerOccupied();

// Adds to the properties of an attempt what came of it: where the advert was from, or why it didn't finish.
void AddOutcomeProperties(StatsProps& props, const VideoAdDisplayResult& result);

}
