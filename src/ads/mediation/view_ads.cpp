/*
 * Keeps one banner view and one medium rectangle going with the mediation, each from the first
 * enabled placement in the settings. A view is created when it is first needed, and its unit id is
 * kept from then on, so later calls act on that view rather than on whatever the settings now
 * name. Calls from the game set the flags and drive the view; events from the mediation come back
 * through OnEvent, which records showings, logs failures and, for the banner, asks for new bids.
 * The helpers at the top turn the settings' free text into positions and colours, falling back to
 * a default when it can't be read.
 */
#include "ads/mediation/view_ads.h"

#include <QColor>
#include <algorithm>
#include <array>

#include "ads/mediation/ad_reports.h"
#include "ads/mediation/ad_rules.h"
#include "ads/mediation/ad_settings.h"
#include "ads/mediation/header_bids.h"
#include "analytics/analytics_manager.h"
#include "common/guid.h"
#include "common/texts/parse.h"
#include "content/experiments/experiment_names.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.AdMediationManager");

// The index of a name is cast to AdViewPosition, so the order here must stay that of the enum.
constexpr std::array<std::string_view, 9> PositionNames{"TopLeft",    "TopCenter",    "TopRight",
                                                        "Centered",   "CenterLeft",   "CenterRight",
                                                        "BottomLeft", "BottomCenter", "BottomRight"};

AdMediation& Mediation() { return AdMediation::Current(); }

std::optional<std::string> UnitOf(const PlatformAdSettings& settings, std::string_view friendlyName) {
    const auto placement = settings.GetFirstEnabledMappedPlacement(friendlyName);
    return placement ? std::optional(placement->PlacementName) : std::nullopt;
}

AdViewPosition PositionOf(const std::optional<AdPlacementSettings>& placement, std::string_view noun) {
    if (!placement || placement->PlacementPosition.empty()) return AdViewPosition::BottomCenter;
    const std::string& text = placement->PlacementPosition;
    // The setting may hold an index or a name: "7" is taken as 7, and "BottomCenter" is found at
    // 7. An unknown name gives the end of the array, 9, which fails the range check below just as
    // a number that is too large does.
    const std::size_t number = ParseInteger<std::size_t>(text).value_or(
        std::ranges::find(PositionNames, text) - PositionNames.begin());
    if (number < PositionNames.size()) return static_cast<AdViewPosition>(number);
    log.Error("Failed to parse PlacementPosition in ", noun, " settings: ", text);
    return AdViewPosition::BottomCenter;
}

AdColor ColorOf(const AdPlacementSettings& placement) {
    const auto color = ParseHtmlColor(placement.PlacementColor);
    // An empty colour is a normal setting and stays silent; only text that is there but can't be
    // read is logged. Both end in the default AdColor.
    if (!color && !placement.PlacementColor.empty())
        log.Error("Failed to parse PlacementColor in banner settings: ", placement.PlacementColor);
    return color.value_or(AdColor{});
}

// Each load of a view is a showing.
void RecordPresented(StatsAction impression, const AdEvent& event, AdReports& reports) {
    const AdInfo info = event.Info.value_or(AdInfo{});
    // The new id is both kept under the kind of advert and sent as ad_id, so that whatever reads
    // LastViewId later can refer to this same showing.
    const std::string viewId = reports.LastViewId[event.Kind] = NewGuid();
    Stats::Count(impression, StatsProp::placement, info.Placement, StatsProp::ad_source, info.NetworkName,
                 StatsProp::ad_unit_name, event.AdUnitId, StatsProp::ad_id, viewId);
}

void LogLoadFailure(std::string_view noun, const AdEvent& event) {
    log.Error("Failed to load ", noun, " ad ", event.AdUnitId, " - ",
              event.Error ? event.Error->Message : "");
}

}

std::optional<AdColor> ParseHtmlColor(std::string_view text) {
    if (!text.starts_with('#')) return {};
    std::string digits(text.substr(1));
    const std::size_t size = digits.size();
    if (size != 3 && size != 4 && size != 6 && size != 8) return {};
    // Doubles each digit of the short forms in place. With "1af", place 0 gives "11af", place 2
    // gives "11aaf" and place 4 gives "11aaff"; the size is read anew each round because the text
    // grows.
    if (size < 6)
        for (std::size_t place = 0; place < digits.size(); place += 2) digits.insert(place, 1, digits[place]);
    if (digits.size() == 6) digits += "ff";

    // There are eight digits by now, and the last two move to the front: "11aaff80" becomes
    // "#8011aaff". Digits that aren't hexadecimal are caught by isValid below.
    const QColor color =
        QColor::fromString("#" + digits.substr(6) + digits.substr(0, 6));  // Qt's alpha leads
    if (!color.isValid()) return {};
    return AdColor{color.redF(), color.greenF(), color.blueF(), color.alphaF()};
}

// --- The banner

void BannerAd::RenderBannerAd() {
    const auto placement = settings_.GetFirstEnabledMappedPlacement(AdPlacementMainAdBar);
    // The flag is set only once a placement is found, so a call made before the settings have one
    // doesn't block the next. While it is set, further calls return here; hiding or destroying the
    // banner clears it.
    if (!placement || std::exchange(isAttemptingToShow_, true)) return;
    const std::string wanted = settings_.ApplyOverride(placement->PlacementName);
    // The wanted unit can differ from the one in the existing view. The old view goes first and
    // unit_ is emptied, which leads into the creation below.
    if (unit_ && unit_ != wanted) Mediation().DestroyView(AdKind::Banner, *std::exchange(unit_, {}));
    if (!unit_) {
        unit_ = wanted;
        // The bid is requested before the view is created, but nothing waits for its answer.
        TaskExtensions::WrapErrors(bids_.RequestBannerBid(wanted));
        Mediation().CreateView(AdKind::Banner, wanted, GetBannerPosition());
        Mediation().SetBannerBackgroundColor(wanted, ColorOf(*placement));
    }
    Mediation().Show(AdKind::Banner, wanted);
}

void BannerAd::HideBannerAd() {
    if (isAttemptingToShow_) ForceHideBannerAd();
}

void BannerAd::ForceHideBannerAd() {
    // unit_ stays, so the next RenderBannerAd shows the same view again without creating it or
    // asking for a bid.
    isAttemptingToShow_ = isRendered_ = false;
    if (unit_) Mediation().HideView(AdKind::Banner, *unit_);
}

void BannerAd::DestroyBannerAd() {
    if (!unit_) return;
    isAttemptingToShow_ = isRendered_ = false;
    Mediation().DestroyView(AdKind::Banner, *std::exchange(unit_, {}));
    OnDestroyed.Raise();
}

AdViewPosition BannerAd::GetBannerPosition() const {
    return PositionOf(settings_.GetFirstEnabledMappedPlacement(AdPlacementMainAdBar), "banner");
}

float BannerAd::GetBannerHeight() const {
    if (!UnitOf(settings_, AdPlacementMainAdBar)) return 0;
    // The heights are in units of 1/160 inch. At 320 dpi a phone's 50 become 100 pixels and a
    // tablet's 90 become 180.
    return (Mediation().IsTablet() ? 90 : 50) * Mediation().ScreenDpi() / 160;
}

void BannerAd::OnEvent(const AdEvent& event) {
    if (event.What == AdEvent::Type::Loaded) {
        isRendered_ = true;
        OnLoaded.Raise();
        ServiceLocator::Analytics->LogBannerImpression(std::string(AdPlacementMainAdBar));
        RecordPresented(StatsAction::banner_impression, event, reports_);
    } else if (event.What == AdEvent::Type::LoadFailed) {
        LogLoadFailure("banner", event);
        // The attempt to show goes on after a failure, so a later load sets isRendered_ again
        // without another call to RenderBannerAd.
        isRendered_ = false;
    } else if (event.What == AdEvent::Type::RevenuePaid && unit_ &&
               PlayerVariant(ExperimentNames::ApsRequestBanner) == 1) {
        TaskExtensions::WrapErrors(bids_.RequestBannerBid(*unit_));
    }
}

// --- The rectangle

bool MRecAd::Create() {
    // The first unit found is kept. Without a placement unit_ stays empty, and the next call looks
    // again.
    if (unit_) return true;
    unit_ = UnitOf(settings_, AdPlacementMRec);
    if (unit_) Mediation().CreateView(AdKind::MRec, *unit_, GetMRecPosition());
    return unit_.has_value();
}

void MRecAd::RenderMRecAd() {
    if (Create()) Mediation().Show(AdKind::MRec, *unit_);
}

void MRecAd::HideMRecAd() {
    if (unit_) Mediation().HideView(AdKind::MRec, *unit_);
}

void MRecAd::DestroyMrecAd() {
    // unit_ is kept on purpose of the rule in the header: Create() goes on returning true and
    // makes no second view.
    if (unit_) Mediation().DestroyView(AdKind::MRec, *unit_);
}

void MRecAd::PauseMRECRefresh() {
    // Create() comes first, so that without a placement isPaused_ stays false. Nothing resets the
    // flag, so the refresh is stopped once.
    if (Create() && !std::exchange(isPaused_, true)) Mediation().StopAutoRefresh(AdKind::MRec, *unit_);
}

void MRecAd::TriggerMrecReload() {
    // isPaused_ is set only after Create() has succeeded, so unit_ has a value here.
    if (isPaused_) Mediation().Load(AdKind::MRec, *unit_);
}

AdViewPosition MRecAd::GetMRecPosition() const {
    return PositionOf(settings_.GetFirstEnabledMappedPlacement(AdPlacementMRec), "MRec");
}

void MRecAd::OnEvent(const AdEvent& event) {
    if (event.What == AdEvent::Type::Loaded) RecordPresented(StatsAction::mrec_impression, event, reports_);
    else if (event.What == AdEvent::Type::LoadFailed) LogLoadFailure("MREC", event);
}

}
