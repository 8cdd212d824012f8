/*
 * Plays a rewarded video through SpawnRewardedVideo and reduces its result to whether the reward
 * was earned; what is given for it stays with the caller.
 */
#include "battle/dialogs/video_offer_dialog.h"

#include "ads/display/ad_presenters.h"

namespace Zedoza::Game {

QCoro::Task<bool> VideoOfferDialog::WatchVideo(std::string reason, std::string placement,
                                               std::string currency, std::int32_t amount) {
    const auto result = co_await SpawnRewardedVideo::Spawn({true, reason}, placement, currency, amount);
    co_return result.ShouldReward;
}

}

#include "moc_video_offer_dialog.cpp"
