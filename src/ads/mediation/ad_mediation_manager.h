#pragma once

#include <functional>

#include "ads/mediation/ad_frequency.h"
#include "ads/mediation/ad_reports.h"
#include "ads/mediation/ad_settings.h"
#include "ads/mediation/app_open_ad.h"
#include "ads/mediation/header_bids.h"
#include "ads/mediation/video_ads.h"
#include "ads/mediation/view_ads.h"

namespace Zedoza::Game {

// The game's ad service. It starts the mediation if the operator and the consent platform both allow it, and
// hands each of its events to the kind of advert that it concerns. Features show adverts through ads/display.
class AdMediationManager {
    // Everything below finds its units here. It is empty where adverts may not be asked for, so that nothing
    // can be requested.
    PlatformAdSettings settings_;
    AdReports reports_{settings_};
    HeaderBids bids_{settings_};

public:
    ~AdMediationManager() { TearDown(); }

    QCoro::Task<bool> Init();  // false: there is no usable configuration
    void TearDown();           // also when the player's no ends the adverts

    bool IsInitialized() const { return isInitialized_; }
    static inline Subscribers<> OnReady;

    AdFrequency Frequency;
    VideoAds Videos{settings_, bids_, reports_, Frequency};
    BannerAd Banner{settings_, bids_, reports_};
    MRecAd MRec{settings_, reports_};
    AppOpenAd AppOpen{settings_, reports_};

    bool IsRewardedVideoAvailable() const { return Videos.IsRewardedVideoAvailable(); }
    // Waits for developers' tools.
    bool IsRewardedAdReady() const { return Videos.Rewarded.GetReady().has_value(); }
    bool IsInterstitialReady() const { return Videos.Interstitials.GetReady().has_value(); }
    bool IsHighCPMRewardedAdReady() const { return Videos.Rewarded.GetHighCPMReady().has_value(); }
    bool IsHighCPMInterstitialReady() const { return Videos.Interstitials.GetHighCPMReady().has_value(); }
    bool IsHighCPMRewardedAdSlotReady() const {
        return IsHighCPMRewardedAdReady() || IsHighCPMInterstitialReady();
    }

    // For developers. The mediation's screens open as soon as it is ready.
    static std::vector<std::string> MaxTargettingKeywords();
    void ShowMediationDebugger() { WhenReady(&AdMediation::ShowMediationDebugger); }
    void ShowCreativeDebugger() { WhenReady(&AdMediation::ShowCreativeDebugger); }

private:
    void StartSdk();
    void InitIronSourceAdQuality() const;
    void OnSdkInitialized();
    void OnPlayerExperimentsLoaded();
    void OnExperimentsLoadedAndSdkInitialized();
    void OnAdEvent(const AdEvent& event);
    void WhenReady(void (AdMediation::*operation)());

    std::vector<Subscription> subscriptions_;
    bool isInitialized_ = false;
    bool isExperimentStateReady_ = false;
};

}
