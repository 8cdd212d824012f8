/*
 * Decides whether the banner is wanted and reserves space for it in SafeArea. Commands, the
 * subscription check and suppression changes all lead to ShowIfRequried, which renders or hides
 * only on a change. Whether an advert has loaded is tracked separately from whether it is wanted,
 * and MakeRoom needs both before it reserves any height.
 */
#include "ads/display/main_ad_banner.h"

#include "ads/mediation/ad_mediation_manager.h"
#include "ads/mediation/ad_rules.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "ui/items/ui_utils.h"
#include "ui/scenes/safe_area.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

static const QmlType<MainAdBanner> registered;

// True as soon as the banner is wanted, even if no advert has loaded yet. False before Create and
// after the banner's end.
bool MainAdBarVisible() { return MainAdBanner::Instance() && MainAdBanner::Instance()->IsVisible(); }

MainAdBanner* MainAdBanner::Create() {
    instance = ServiceLocator::AssetManager->CreateAsset<MainAdBanner>("UI/MainAdBanner");
    if (instance) instance->Initialize();
    return instance;
}

MainAdBanner::~MainAdBanner() {
    // The ad service may be gone before the banner when the run ends.
    if (ServiceLocator::Ads) ServiceLocator::Ads->Banner.DestroyBannerAd();
}

void MainAdBanner::Initialize() {
    UIUtils::SetParent(*this, *SceneBindings::Instance()->AdBarCanvas);
    const auto evaluate = [this](const auto&...) { ShowIfRequried(); };
    // Any command may change what IsRequired reads, so each one leads to a new evaluation.
    Keep(CommandProcessedModelEvent::Subscribe(*GameState::Player, evaluate));
    Keep(GameState::OnSubscriptionVerifyStatusChanged.Subscribe(evaluate));
    Keep(SuppressedBanner::OnChanged.Subscribe([this] {
        ShowIfRequried();
        MakeRoom();  // what was kept free may be needed no longer
    }));

    BannerAd& banner = ServiceLocator::Ads->Banner;
    Keep(banner.OnLoaded.Subscribe([this] { OnBannerAdLoaded(); }));
    Keep(banner.OnDestroyed.Subscribe([this] {
        hasAdvert_ = false;
        MakeRoom();
    }));
    // The events above tell only of changes, so the present state needs a look of its own.
    ShowIfRequried();
}

bool MainAdBanner::IsRequired() {
    if (SuppressedBanner::IsActive() || !GameState::HasVerifiedSubscriptionStatus() || !MayForceAds())
        return false;
    const Player& player = *GameState::Player;
    const auto& universal = ServiceLocator::UniversalGameConfiguration;
    if (universal && universal->IsEnabledForPlayer(*player.Experiments()))
        if (const auto unlock = universal->BannerUnlockSeconds())
            return player.SecondsSinceInstall() >= *unlock;
    return AdTuningComponent::ShouldShow(player.AdBarTuning(), KnownETs::MainAdBarEtid).shouldShow;
}

void MainAdBanner::ShowIfRequried() {
    if (!ServiceLocator::Ads) return;  // the run is ending
    if (!IsRequired()) return HideIfShown();
    // Runs after every command, so a banner already shown must stop here and not be rendered
    // again.
    if (std::exchange(isVisible_, true)) return;
    emit changed();
    ServiceLocator::Ads->Banner.RenderBannerAd();
    MakeRoom();
}

void MainAdBanner::HideIfShown() {
    if (!std::exchange(isVisible_, false)) return;
    emit changed();
    ServiceLocator::Ads->Banner.HideBannerAd();
    MakeRoom();
}

void MainAdBanner::OnBannerAdLoaded() {
    hasAdvert_ = true;
    // An advert can finish loading while a screen suppresses the banner, and must not appear then.
    if (SuppressedBanner::IsActive()) ServiceLocator::Ads->Banner.ForceHideBannerAd();
    MakeRoom();
}

void MainAdBanner::MakeRoom() const {
    // Leaves the height as it was, so the layout doesn't jump while the banner is briefly
    // suppressed.
    if (hasAdvert_ && SuppressedBanner::KeepsRoom()) return;
    if (!isVisible_ || !hasAdvert_) return SafeArea::SetBannerHeight(0);
    // Converts pixels to this item's units: at a height of 1000 units on a 2000-pixel screen, a
    // 125-pixel banner takes 62.5 units, rounded up to 63 so that nothing lies under its edge.
    const double unitsPerPixel = height() / AdMediation::Current().ScreenSize().height();
    SafeArea::SetBannerHeight(std::ceil(ServiceLocator::Ads->Banner.GetBannerHeight() * unitsPerPixel));
}

}

#include "moc_main_ad_banner.cpp"
