/*
 * Asks Amazon's header bidding for a bid on an advert unit and attaches the answer to that unit in
 * the mediation. RequestBannerBid and RequestVideoBid decide whether a request may go out at all
 * and whether a failure is tried again, while Request does the asking for both. Retry comes back
 * through the same two methods, so their guards hold for it too. InitAmazonAPS must have run with
 * an app id, otherwise each request answers false.
 */
#include "ads/mediation/header_bids.h"

#include "ads/mediation/ad_rules.h"
#include "ads/mediation/ad_settings.h"
#include "analytics/session_manager.h"
#include "content/experiments/experiment_names.h"
#include "platform/ads/ad_mediation.h"
#include "platform/ads/ad_partners.h"
#include "runtime/configuration/environment.h"
#include "runtime/tasks/patience.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

const Logger log("Zedoza.Game.AdMediationManager");

constexpr auto BidPatience = 15s;
constexpr auto RetryStep = 30s;  // longer by this with each failure
constexpr int MostFailures = 5;

// The name is the key under which the settings hold the slot's id, which Request then writes into
// the request.
struct Slot {
    const char* name;
    HeaderBidding::Request request;
    const char* operation;  // for the log, as is the next
    const char* noun;
};

// Banners have a slot of their own for tablets, 728 by 90 in place of 320 by 50.
Slot SlotOf(AdKind kind) {
    if (kind == AdKind::Interstitial)
        return {"video_interstitial",
                {true, 320, 480, ""},
                "RequestAmazonAPSVideoInterstitialAd",
                "video interstitial ad"};
    if (kind == AdKind::Rewarded)
        return {
            "rewarded_video", {true, 320, 480, ""}, "RequestAmazonAPSRewardedVideoAd", "rewarded video ad"};
    if (AdMediation::Current().IsTablet())
        return {"banner_tablet", {false, 728, 90, ""}, "RequestAmazonAPSBannerAd", "banner ad"};
    return {"banner", {false, 320, 50, ""}, "RequestAmazonAPSBannerAd", "banner ad"};
}

// Called at the start and again before each request, so that the bidder sees the present length of
// the session. Fractions are cut off: 90.7 seconds are sent as 90.
void SetAmazonAPSContextualParams() {
    const auto seconds = static_cast<std::int64_t>(ToSeconds(SessionManager::SessionDuration()));
    HeaderBidding::Current().SetCustomAttribute("sessDuration", Text(seconds));
}

// None when it takes too long.
using TimelyResponse = std::optional<HeaderBidding::Response>;

// Holds its own copy of the source, which shares its result with the one Request awaits, so an
// answer after the timeout still has somewhere to go. If the request throws, nothing is set and
// the timer ends the wait.
QCoro::Task<> Forward(HeaderBidding::Request request, CompletionSource<TimelyResponse> response) {
    response.SetResult(co_await HeaderBidding::Current().RequestBid(std::move(request)));
}

}

void HeaderBids::InitAmazonAPS() {
    if (settings_.AmazonAPSAppId.empty()) return;
    HeaderBidding::Current().Start(settings_.AmazonAPSAppId, Environment::Current->AdTestMode());
    SetAmazonAPSContextualParams();
    isStarted_ = true;
}

QCoro::Task<bool> HeaderBids::Request(AdKind kind, std::string adUnitId) {
    Slot slot = SlotOf(kind);
    log.Info("Start ", slot.operation);
    if (!isStarted_) co_return false;
    const std::string slotId = slot.request.SlotId = settings_.GetAmazonAPSSlotUUIDBySlotName(slot.name);
    const std::string where = Text(" adUnitId: ", adUnitId, " slotUUID: ", slotId);
    if (slotId.empty()) {
        log.Error("Attempted to load Amazon APS ", slot.noun, " with empty slot UUID", where,
                  " resultStr: Empty slot UUID");
        co_return false;
    }

    SetAmazonAPSContextualParams();
    const CompletionSource<TimelyResponse> promise;
    TaskExtensions::WrapErrors(Forward(slot.request, promise));
    // An empty optional stands for the timeout, which keeps it apart from an answer that reports a
    // failure.
    SetResultAfter(BidPatience, promise, TimelyResponse());
    const TimelyResponse response = co_await promise.Task();
    if (!response) {
        log.Error("Timed out while loading Amazon APS ", slot.noun, " for ", adUnitId, " - ", slotId);
        co_return false;
    }

    log.Info("Got response for ", slot.operation);
    if (const auto* bid = std::get_if<HeaderBidding::Bid>(&*response)) {
        AdMediation::Current().SetLocalExtraParameter(kind, adUnitId, "amazon_ad_response", bid->Object);
        co_return true;
    }
    // The mediation is handed the error object as well, though the caller is told that no bid
    // came.
    if (const auto* error = std::get_if<HeaderBidding::BidError>(&*response)) {
        AdMediation::Current().SetLocalExtraParameter(kind, adUnitId, "amazon_ad_error", error->Object);
        log.Error("Failed to load Amazon APS ", slot.noun, where, " errorCode: ", error->Code,
                  " errorMessage: ", error->Message);
    } else {
        log.Error("Failed to load Amazon APS ", slot.noun, " but WITHOUT an error obj", where,
                  " resultStr: ", std::get<HeaderBidding::BareFailure>(*response).Text);
    }
    log.Error("Failed loading Amazon APS ", kind == AdKind::Rewarded ? "rewarded video" : slot.noun, " for ",
              adUnitId, " - ", slotId);
    co_return false;
}

QCoro::Task<bool> HeaderBids::RequestBannerBid(std::string adUnitId) {
    // Read once, so that the flag is released below exactly when it was taken here, even if the
    // variant changes during the wait.
    const bool isOneAtATime = PlayerVariant(ExperimentNames::ApsRequestBanner) == 1;
    if (isOneAtATime && std::exchange(isRequestingBanner_, true)) co_return false;

    const bool hasBid = co_await Request(AdKind::Banner, adUnitId);
    // Past the limit not even a success brings the retries back.
    if (PlayerVariant(ExperimentNames::ApsRetryBanner) == 1 && bannerFailures_ <= MostFailures) {
        // At a count of 5 the test above still passes, so one more failure makes it 6 and
        // schedules a last retry after 180 seconds.
        if (hasBid) bannerFailures_ = 0;
        else TaskExtensions::WrapErrors(Retry(AdKind::Banner, adUnitId, ++bannerFailures_));
    }
    // The retry scheduled above waits at least 30 seconds, so it finds the flag free again.
    if (isOneAtATime) isRequestingBanner_ = false;
    co_return hasBid;
}

QCoro::Task<bool> HeaderBids::RequestVideoBid(AdKind kind, std::string adUnitId) {
    // The reference stays good across the waits below, as a std::map does not move its elements.
    VideoBids& bids = videos_[kind];
    const auto retries =
        kind == AdKind::Rewarded ? ExperimentNames::ApsRetryRv : ExperimentNames::ApsRetryItt;
    if (PlayerVariant(retries) != 1) {
        // The first request for a kind uses up its turn, whichever unit it was for and whatever
        // came of it.
        if (std::exchange(bids.wasRequested, true)) co_return false;
        co_return co_await Request(kind, adUnitId);
    }

    // A unit whose bid is under way or has been won is refused, so repeated loads of it do not ask
    // again.
    if (!bids.inFlightOrWon.insert(adUnitId).second) co_return false;
    if (co_await Request(kind, adUnitId)) {
        bids.failures[adUnitId] = 0;
        co_return true;
    }
    // Taken out before the retry, whose own insert would otherwise be refused.
    bids.inFlightOrWon.erase(adUnitId);
    // Failures 1 to 5 are retried after 30, 60, 90, 120 and 150 seconds, and the sixth is not.
    if (const int failures = ++bids.failures[adUnitId]; failures <= MostFailures)
        TaskExtensions::WrapErrors(Retry(kind, adUnitId, failures));
    co_return false;
}

QCoro::Task<> HeaderBids::Retry(AdKind kind, std::string adUnitId, int failures) {
    co_await Delay(failures * RetryStep);
    // Tested after the delay, since Stop may have come in the meantime.
    if (!isStarted_) co_return;
    if (kind == AdKind::Banner) co_await RequestBannerBid(adUnitId);
    else co_await RequestVideoBid(kind, adUnitId);
}

}
