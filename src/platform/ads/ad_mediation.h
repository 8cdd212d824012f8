#pragma once

#include <QSize>
#include <any>
#include <map>
#include <vector>

#include "platform/ads/ad_records.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

// The configuration may name a position by its number.
enum class AdViewPosition {
    TopLeft,
    TopCenter,
    TopRight,
    Centered,
    CenterLeft,
    CenterRight,
    BottomLeft,
    BottomCenter,
    BottomRight
};

struct AdColor {
    float Red = 0, Green = 0, Blue = 0, Alpha = 0;  // 0 to 1
    bool operator==(const AdColor&) const = default;
};

// What happened to the advert of one unit, told once. They come in any order: a reward may follow Hidden.
struct AdEvent {
    enum class Type {
        Loaded,
        LoadFailed,
        Displayed,
        DisplayFailed,
        Hidden,
        Clicked,
        RevenuePaid,
        RewardReceived
    };

    Type What;
    AdKind Kind;
    std::string AdUnitId;
    std::optional<AdInfo> Info = {};
    std::optional<AdErrorInfo> Error = {};
};

// Fetches adverts from whichever network pays best, and draws them over the game. It never tells from within
// a call. Initialize and Show may fail with an exception. A reward must be told while the advert still covers
// the game, as the system may end it there: one that holds back the events of a covered game has to be asked
// not to.
class AdMediation : public Sdk<AdMediation> {
public:
    static std::unique_ptr<AdMediation> MakeDesktopForm();

    struct Options {
        std::string SdkKey;
        std::string UserId;
        bool IsVerbose = false;
        std::optional<std::vector<std::string>> AdUnitIds;  // none: all of them
    };
    struct Network {
        std::string Name;
        std::string AdapterVersion;
    };

    SdkEvent<> OnInitialized;
    SdkEvent<const AdEvent&> OnAdEvent;

    // Again after each restart, and OnInitialized follows each time.
    virtual void Initialize(Options options) = 0;
    virtual void SetMuted(bool isMuted) = 0;
    virtual void TrackEvent(const std::string& name, const std::map<std::string, std::string>& data) = 0;
    virtual void SetLocalExtraParameter(AdKind kind, const std::string& adUnitId, const std::string& key,
                                        std::any value) = 0;

    virtual void Load(AdKind kind, const std::string& adUnitId) = 0;
    virtual bool IsReady(AdKind kind, const std::string& adUnitId) const = 0;
    virtual void Show(AdKind kind, const std::string& adUnitId) = 0;

    // Banners and rectangles are views, which load and refresh by themselves while they are shown.
    virtual void CreateView(AdKind kind, const std::string& adUnitId, AdViewPosition position) = 0;
    virtual void HideView(AdKind kind, const std::string& adUnitId) = 0;
    virtual void DestroyView(AdKind kind, const std::string& adUnitId) = 0;
    virtual void StopAutoRefresh(AdKind kind, const std::string& adUnitId) = 0;
    virtual void SetBannerBackgroundColor(const std::string& adUnitId, AdColor color) = 0;
    virtual QSizeF GetBannerLayout(const std::string& adUnitId) const = 0;  // pixels

    virtual QSize ScreenSize() const = 0;  // pixels
    virtual float ScreenDpi() const = 0;
    virtual bool IsTablet() const = 0;
    virtual std::string CountryCode() const = 0;
    virtual std::string Version() const = 0;
    virtual std::vector<Network> MediatedNetworks() const = 0;
    virtual std::optional<bool> AdditionalConsentStatus(std::int32_t vendorId) const = 0;  // none: unknown

    virtual void ShowMediationDebugger() = 0;
    virtual void ShowCreativeDebugger() = 0;
};

}
