#pragma once

#include <QCoroTask>
#include <chrono>
#include <set>

#include "platform/ads/ad_mediation.h"

namespace Zedoza::Game {

class DesktopSheet;

// Has one network, which shows house adverts and pays a little for each.
class DesktopAdMediation : public AdMediation {
public:
    enum class Outcome {
        OnScreen,  // it plays for some seconds, and the player closes it, early or not
        Watched,   // these end at once, and draw nothing
        ClosedEarly,
        NeverEnds,
        FailsToDisplay,
        Throws
    };
    struct Advert {
        AdKind Kind;
        std::string AdUnitId;
        auto operator<=>(const Advert&) const = default;
    };
    struct TrackedEvent {
        std::string Name;
        std::map<std::string, std::string> Data;
    };

    // What happens next.
    bool HasFill = true;
    std::set<AdKind> Unanswered;  // their loads never end
    std::chrono::milliseconds LoadTime{400};
    Outcome Showing = Outcome::OnScreen;
    std::optional<std::chrono::milliseconds> RewardAfterHidden;  // none: it comes before
    std::map<std::string, double> RevenueByUnit;                 // dollars; else it goes by the kind
    bool Tablet = false;

    // What it was last asked, oldest first.
    std::optional<Options> StartedWith;
    bool IsMuted = false;
    std::vector<Advert> Requested;
    std::vector<Advert> Shown;  // full-screen ones
    std::vector<TrackedEvent> Tracked;
    std::map<Advert, std::string> ExtraParameters;  // the latest key
    AdColor BannerColor;

    DesktopAdMediation();
    ~DesktopAdMediation() override;

    void Initialize(Options options) override;
    void SetMuted(bool isMuted) override { IsMuted = isMuted; }
    void TrackEvent(const std::string& name, const std::map<std::string, std::string>& data) override;
    void SetLocalExtraParameter(AdKind kind, const std::string& adUnitId, const std::string& key,
                                std::any) override {
        ExtraParameters[{kind, adUnitId}] = key;
    }

    void Load(AdKind kind, const std::string& adUnitId) override;
    bool IsReady(AdKind kind, const std::string& adUnitId) const override {
        return stock_.contains({kind, adUnitId});
    }
    void Show(AdKind kind, const std::string& adUnitId) override;

    void CreateView(AdKind kind, const std::string& adUnitId, AdViewPosition position) override;
    void HideView(AdKind kind, const std::string& adUnitId) override;
    void DestroyView(AdKind kind, const std::string& adUnitId) override;
    void StopAutoRefresh(AdKind kind, const std::string& adUnitId) override;
    void SetBannerBackgroundColor(const std::string&, AdColor color) override { BannerColor = color; }
    QSizeF GetBannerLayout(const std::string&) const override;

    // A pixel of its screen is a unit of the design.
    QSize ScreenSize() const override;
    float ScreenDpi() const override { return Tablet ? 272 : 512; }
    bool IsTablet() const override { return Tablet; }
    std::string CountryCode() const override { return "US"; }
    std::string Version() const override { return "1.0.0"; }
    std::vector<Network> MediatedNetworks() const override { return {{"House", Version()}}; }
    std::optional<bool> AdditionalConsentStatus(std::int32_t vendorId) const override;

    void ShowMediationDebugger() override;
    void ShowCreativeDebugger() override;

private:
    struct View;

    QCoro::Task<> FinishInitializing();
    QCoro::Task<bool> Fetch(Advert advert);
    QCoro::Task<> Stock(Advert advert);
    QCoro::Task<> Play(Advert advert);
    QCoro::Task<bool> PlayOnScreen(Advert advert);
    QCoro::Task<> RunView(Advert advert, std::shared_ptr<View> view);
    void Tell(AdEvent::Type what, const Advert& advert);
    void TellOfReward(const Advert& advert);  // unless that comes later

    std::set<Advert> stock_;
    std::map<Advert, std::shared_ptr<View>> views_;
    int creative_ = 0;  // the house adverts take turns
};

}
