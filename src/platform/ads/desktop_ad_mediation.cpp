/*
 * Stands in for an ad mediation on the desktop, with house adverts drawn as sheets and public
 * fields that decide how each request turns out. A full-screen advert goes from Load through Fetch
 * into stock_, and Show takes it out and plays it. A view sits in views_ and, once shown, has a
 * loop of its own that fetches and replaces its adverts. Both report through Tell, from coroutines
 * that first wait for a frame or the load time, so that the call which started them has returned.
 */
#include "platform/ads/desktop_ad_mediation.h"

#include <QColor>
#include <algorithm>
#include <stdexcept>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "platform/display/desktop_sheet.h"
#include "platform/keep_latest.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/real_time.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

using enum AdEvent::Type;

// Counted from the start of a fetch, so the load time is part of it.
constexpr double RefreshSeconds = 30;

// Shared by views_ and the running RunView, so a destroyed view lives on until its loop has seen
// that it is hidden.
struct DesktopAdMediation::View {
    AdViewPosition position;
    bool isShown = false;
    bool isRunning = false;
    bool refreshesItself = true;
    double nextLoadAt = 0;  // seconds since start
};

static bool IsView(AdKind kind) { return kind == AdKind::Banner || kind == AdKind::MRec; }

// Takes its strings by value, since the caller returns while the sheet is still open.
static QCoro::Task<> ShowReport(QString title, QString text) {
    DesktopSheet sheet("Report", {{"title", title}, {"text", text}});
    co_await sheet.NextAnswer();
}

std::unique_ptr<AdMediation> AdMediation::MakeDesktopForm() { return std::make_unique<DesktopAdMediation>(); }

DesktopAdMediation::DesktopAdMediation() = default;
DesktopAdMediation::~DesktopAdMediation() = default;

void DesktopAdMediation::Initialize(Options options) {
    StartedWith = std::move(options);
    views_.clear();
    TaskExtensions::WrapErrors(FinishInitializing());
}

QCoro::Task<> DesktopAdMediation::FinishInitializing() {
    // Lets Initialize return before the event is raised.
    co_await NextFrame();
    OnInitialized.Raise();
}

void DesktopAdMediation::Tell(AdEvent::Type what, const Advert& advert) {
    AdEvent event{what, advert.Kind, advert.AdUnitId};
    if (what == LoadFailed) event.Error = {AdErrorInfo::NoFill, "No fill", 0, "", "House: no fill"};
    if (what == DisplayFailed) event.Error = {-24, "The advert is not ready", 0, "", ""};
    // A failed load has no advert to describe and carries only the error, while DisplayFailed
    // carries both.
    if (what != LoadFailed) {
        const auto price = RevenueByUnit.find(advert.AdUnitId);
        // In dollars, for units without an entry in RevenueByUnit. With an entry of 0.05, a
        // rewarded advert is told at 0.05 instead of 0.012.
        const double usual = IsView(advert.Kind) ? 0.0004 : advert.Kind == AdKind::Rewarded ? 0.012 : 0.008;
        event.Info = {.AdUnitId = advert.AdUnitId,
                      .NetworkName = "House",
                      .NetworkPlacement = "house",
                      .Placement = "",
                      .CreativeId = Text("house-", creative_),
                      .Revenue = price == RevenueByUnit.end() ? usual : price->second,
                      .DspName = "",
                      .Waterfall = WaterfallInfo{"Default", "Control", LoadTime.count()}};
    }
    OnAdEvent.Raise(event);
}

// --- Full-screen adverts

void DesktopAdMediation::TrackEvent(const std::string& name, const std::map<std::string, std::string>& data) {
    KeepLatest(Tracked, {name, data});
}

void DesktopAdMediation::Load(AdKind kind, const std::string& adUnitId) {
    const Advert advert{kind, adUnitId};
    // Views are never stocked. For them a load only makes the running loop due at once, even after
    // StopAutoRefresh.
    if (!IsView(kind)) TaskExtensions::WrapErrors(Stock(advert));
    else if (views_.contains(advert)) views_[advert]->nextLoadAt = 0;
}

QCoro::Task<bool> DesktopAdMediation::Fetch(Advert advert) {
    KeepLatest(Requested, advert);
    // No event follows, not even LoadFailed, though the request has been recorded.
    if (Unanswered.contains(advert.Kind)) co_return false;
    co_await Delay(LoadTime);
    // Read after the wait, so a change of HasFill during the loading still counts. The copy keeps
    // the answer in line with the event if a listener changes the field.
    const bool isFilled = HasFill;
    if (!isFilled) Tell(LoadFailed, advert);
    co_return isFilled;
}

QCoro::Task<> DesktopAdMediation::Stock(Advert advert) {
    if (!co_await Fetch(advert)) co_return;
    // Before Loaded is told, so that a listener who asks IsReady gets true. Being a set, it holds
    // one advert for a unit however often that was loaded.
    stock_.insert(advert);
    Tell(Loaded, advert);
}

void DesktopAdMediation::Show(AdKind kind, const std::string& adUnitId) {
    const Advert advert{kind, adUnitId};
    if (!IsView(kind)) {
        // Thrown out of Show itself and before the stock is touched, unlike FailsToDisplay, which
        // uses up the advert and is told as an event.
        if (Showing == Outcome::Throws) throw std::runtime_error("The advert's player broke down");
        return TaskExtensions::WrapErrors(Play(advert));
    }
    const auto view = views_.find(advert);
    if (view == views_.end()) return;
    view->second->isShown = true;
    // A view hidden and shown again within a frame may still have its loop; a second one would
    // fetch and draw twice.
    if (!view->second->isRunning) TaskExtensions::WrapErrors(RunView(advert, view->second));
}

QCoro::Task<> DesktopAdMediation::Play(Advert advert) {
    // Taken out before the wait, so a second Show in the same frame finds nothing and ends in
    // DisplayFailed.
    const bool wasReady = stock_.erase(advert) > 0;
    co_await NextFrame();
    if (!wasReady || Showing == Outcome::FailsToDisplay) co_return Tell(DisplayFailed, advert);

    KeepLatest(Shown, advert);
    Tell(Displayed, advert);
    Tell(RevenuePaid, advert);
    // The advert has been displayed and paid for by now, but Hidden never comes.
    if (Showing == Outcome::NeverEnds) co_return;
    bool isWatched = Showing == Outcome::Watched;
    if (isWatched) TellOfReward(advert);
    else if (Showing == Outcome::OnScreen) isWatched = co_await PlayOnScreen(advert);
    Tell(Hidden, advert);
    ++creative_;
    // Reached with a reward still due only if RewardAfterHidden is set; otherwise TellOfReward has
    // told it before Hidden.
    if (!isWatched || advert.Kind != AdKind::Rewarded || !RewardAfterHidden) co_return;
    co_await Delay(*RewardAfterHidden);
    Tell(RewardReceived, advert);
}

void DesktopAdMediation::TellOfReward(const Advert& advert) {
    if (advert.Kind == AdKind::Rewarded && !RewardAfterHidden) Tell(RewardReceived, advert);
}

// Answers whether it ran to its end. The reward doesn't wait for the player to close it.
QCoro::Task<bool> DesktopAdMediation::PlayOnScreen(Advert advert) {
    DesktopSheet sheet("HouseAdvert",
                       {{"creative", creative_}, {"isRewarded", advert.Kind == AdKind::Rewarded}});
    // "ended" gives the reward and waits on for the player to close the sheet, "watched" gives it
    // and returns, and other answers except "clicked" just return. So ended, clicked, closed
    // answers true, and closing at once answers false.
    for (bool hasEnded = false;;) {
        const std::string answer = co_await sheet.NextAnswer();
        if (answer == "clicked") {
            Tell(Clicked, advert);
            continue;
        }
        // hasEnded keeps a repeated answer from giving the reward twice.
        if (!hasEnded && (answer == "ended" || answer == "watched")) {
            hasEnded = true;
            TellOfReward(advert);
        }
        if (answer != "ended") co_return hasEnded;
    }
}

// --- Views

void DesktopAdMediation::CreateView(AdKind kind, const std::string& adUnitId, AdViewPosition position) {
    DestroyView(kind, adUnitId);
    // Starts out hidden; nothing is fetched until Show.
    views_[{kind, adUnitId}] = std::make_shared<View>(position);
}

void DesktopAdMediation::HideView(AdKind kind, const std::string& adUnitId) {
    if (const auto view = views_.find({kind, adUnitId}); view != views_.end()) view->second->isShown = false;
}

void DesktopAdMediation::DestroyView(AdKind kind, const std::string& adUnitId) {
    // The loop holds the View itself and doesn't look into the map, so erasing alone would leave
    // it running.
    HideView(kind, adUnitId);
    views_.erase({kind, adUnitId});
}

void DesktopAdMediation::StopAutoRefresh(AdKind kind, const std::string& adUnitId) {
    // The advert on display stays, and a view that has not loaded yet still gets its first one.
    if (const auto view = views_.find({kind, adUnitId}); view != views_.end())
        view->second->refreshesItself = false;
}

QCoro::Task<> DesktopAdMediation::RunView(Advert advert, std::shared_ptr<View> view) {
    view->isRunning = true;
    view->nextLoadAt = 0;
    std::optional<DesktopSheet> sheet;
    for (int creative = creative_; view->isShown; co_await NextFrame()) {
        if (sheet && sheet->TakeAnswer() == "clicked") Tell(Clicked, advert);
        // Zero means due at once. A fetch begun at second 100 makes the next one due at 130; with
        // refreshing stopped, only Load brings another by setting this back to zero.
        if (RealTime() < view->nextLoadAt || (view->nextLoadAt > 0 && !view->refreshesItself)) continue;
        view->nextLoadAt = RealTime() + RefreshSeconds;
        // Without an advert the earlier sheet stays up, and the next try comes when the time is
        // due again.
        if (!co_await Fetch(advert)) continue;
        Tell(Loaded, advert);
        // The view may have been hidden during the fetch; then nothing is drawn or paid.
        if (!view->isShown) break;

        const bool isBanner = advert.Kind == AdKind::Banner;
        // Sizes are for 160 dots an inch: at 512 the rectangle of 300 by 250 becomes 960 by 800
        // pixels.
        const QSizeF size = isBanner ? GetBannerLayout({}) : QSizeF(300, 250) * ScreenDpi() / 160;
        const auto [red, green, blue, alpha] = isBanner ? BannerColor : AdColor{};
        sheet.emplace("HouseBanner",
                      QVariantMap{{"creative", creative++},
                                  {"position", static_cast<int>(view->position)},
                                  {"size", size},
                                  {"color", QColor::fromRgbF(red, green, blue, alpha)}},
                      DesktopSheet::Layer::AdBar);
        Tell(RevenuePaid, advert);
    }
    // Lets the next Show start a new loop, which loads at once.
    view->isRunning = false;
}

QSizeF DesktopAdMediation::GetBannerLayout(const std::string&) const {
    // On a phone at 512 dots an inch this gives 1024 by 160 pixels, on a tablet at 272 it gives
    // 1237.6 by 153.
    return (Tablet ? QSizeF(728, 90) : QSizeF(320, 50)) * ScreenDpi() / 160;
}

// --- What it knows

QSize DesktopAdMediation::ScreenSize() const {
    const QQuickItem* scene = DesktopSheet::Scene();
    // The fixed size serves while there is no scene to measure.
    return scene ? scene->size().toSize() : QSize(1242, 2688);
}

// As mediations do, it reads what the consent form has stored: "2~89.2~dv.3".
std::optional<bool> DesktopAdMediation::AdditionalConsentStatus(std::int32_t vendorId) const {
    const QStringList parts = ToQt(DevicePreferences::Get("IABTCF_AddtlConsent", std::string())).split('~');
    if (parts.size() < 2) return {};
    // Only the part between the first two ~ counts. In the example vendor 89 gives true and vendor
    // 3, listed after dv, gives false; a text without any ~ gives none.
    return parts[1].split('.').contains(QString::number(vendorId));
}

void DesktopAdMediation::ShowMediationDebugger() {
    // Requests of views are counted too, but only full-screen adverts can be in stock.
    std::string text = Text("Version ", Version(), ", ", Requested.size(), " requests. In stock:");
    for (const Advert& advert : stock_) text += Text("\n", advert.AdUnitId);
    TaskExtensions::WrapErrors(ShowReport("Mediation", ToQt(text)));
}

void DesktopAdMediation::ShowCreativeDebugger() {
    std::string text = Text(Shown.size(), " adverts were shown.");
    for (const Advert& advert : Shown) text += Text("\n", advert.AdUnitId);
    TaskExtensions::WrapErrors(ShowReport("Creatives", ToQt(text)));
}

}
