#pragma once

#include <optional>
#include <string>

#include "platform/ads/ad_mediation.h"

// The adverts that the mediation draws beside the game. Without an enabled placement they do nothing.
namespace Zedoza::Game {

class AdReports;
class HeaderBids;
struct PlatformAdSettings;

// The strip at the screen's edge. MainAdBanner decides when it shows.
class BannerAd {
public:
    // What it borrows must outlive it.
    BannerAd(PlatformAdSettings& settings, HeaderBids& bids, AdReports& reports)
        : settings_(settings), bids_(bids), reports_(reports) {}
    void OnEvent(const AdEvent& event);

    void RenderBannerAd();
    void HideBannerAd();
    void ForceHideBannerAd();  // also one that was asked to go before
    void DestroyBannerAd();

    AdViewPosition GetBannerPosition() const;
    float GetBannerHeight() const;  // pixels
    // Unused, like the next.
    bool IsBannerAttemptingToShow() const { return isAttemptingToShow_; }
    bool IsBannerRendered() const { return isRendered_; }

    Subscribers<> OnLoaded;
    Subscribers<> OnDestroyed;

private:
    PlatformAdSettings& settings_;
    HeaderBids& bids_;
    AdReports& reports_;
    // The unit of the view that there is; none before it is created. The configuration may name another by
    // now.
    std::optional<std::string> unit_;
    bool isAttemptingToShow_ = false;
    bool isRendered_ = false;
};

// The medium rectangle.
class MRecAd {
public:
    MRecAd(const PlatformAdSettings& settings, AdReports& reports) : settings_(settings), reports_(reports) {}
    void OnEvent(const AdEvent& event);

    void InitializeMRecAdIfNotInitialized() { Create(); }
    void RenderMRecAd();  // waits for a dialog with a banner in it, like the three below
    void HideMRecAd();
    void DestroyMrecAd();      // for the rest of the run
    void PauseMRECRefresh();   // likewise
    void TriggerMrecReload();  // only once it is paused
    AdViewPosition GetMRecPosition() const;

private:
    bool Create();  // false without a placement

    const PlatformAdSettings& settings_;
    AdReports& reports_;
    std::optional<std::string> unit_;  // as the banner's
    bool isPaused_ = false;
};

[[nodiscard]] std::optional<AdColor> ParseHtmlColor(
    std::string_view text);  // #RGB, #RGBA, #RRGGBB or #RRGGBBAA

}
