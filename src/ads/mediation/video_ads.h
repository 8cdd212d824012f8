#pragma once

#include "ads/mediation/video_ad_display_result.h"
#include "ads/mediation/video_units.h"

namespace Zedoza::Game {

class AdFrequency;
class AdReports;
struct AdViewInfo;

// Shows one rewarded video or interstitial and says what became of it. Its callers, the presenters, see to it
// that one runs at a time.
class VideoAds {
public:
    // What it borrows must outlive it.
    VideoAds(PlatformAdSettings& settings, HeaderBids& bids, AdReports& reports,
             const AdFrequency& frequency);
    // Whoever waits for a reward that is earned gets it now, though the advert is still on screen.
    void PayEarned();
    void GiveUp();  // likewise; whoever else waits for an advert or its end gets a cancelled outcome
    void Stop();    // for good
    void OnEvent(const AdEvent& event);

    bool IsRewardedVideoAvailable() const;
    bool IsOnScreen() const { return !viewed_.empty(); }
    // An interstitial may take the video's place.
    QCoro::Task<VideoAdDisplayResult> DisplayRewardedVideo(std::string source, std::string uniqueId);
    QCoro::Task<VideoAdDisplayResult> DisplayVideoInterstitial(std::string uniqueId, std::string trigger);

    VideoUnits Rewarded;
    VideoUnits Interstitials;

private:
    struct AdTaskResult {
        bool DidShow = false;
        std::optional<Game::AdInfo> AdInfo;
        std::optional<AdErrorInfo> ErrorInfo;
    };
    struct View {
        std::string AdUnitId;
        CompletionSource<std::optional<AdTaskResult>> End;  // none: cancelled
    };
    enum class Grant { Received, TimedOut, Cancelled };
    enum class StandIn { None, Interstitial, HighCpmInterstitial };

    StandIn ChooseStandIn() const;
    // These fill in the result, which is the awaiting caller's, as far as they get.
    QCoro::Task<VideoUnits::Placement> Fetch(AdKind kind, VideoAdDisplayResult& result);
    QCoro::Task<> Show(AdKind kind, AdViewInfo view, VideoAdDisplayResult& result);
    QCoro::Task<> AwaitReward(AdViewInfo view, VideoAdDisplayResult& result);
    void Earn();
    QCoro::Task<> PayInNextFrame();
    VideoUnits& UnitsOf(AdKind kind) { return kind == AdKind::Rewarded ? Rewarded : Interstitials; }

    const PlatformAdSettings& settings_;
    AdReports& reports_;
    const AdFrequency& frequency_;
    std::map<AdKind, View> viewed_;
    CompletionSource<Grant> grant_;
    bool isStandIn_ = false;                 // an interstitial is shown in a video's place
    std::optional<Game::AdInfo> displayed_;  // the latest
};

}
