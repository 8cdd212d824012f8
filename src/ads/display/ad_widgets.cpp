/*
 * Screen items that follow the state of adverts and consent. The first two poll through KeepFresh,
 * from the moment QML has set their properties, and the third opens the consent form on a click.
 */
#include "ads/display/ad_widgets.h"

#include "ads/consent/compliance_manager.h"
#include "ads/display/ad_presenters.h"
#include "ads/display/main_ad_banner.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<RewardedVideoButtonToggle> toggleRegistered;
static const QmlType<AdSensitiveUI> sensitiveRegistered;
static const QmlType<PrivacyOptions> privacyRegistered;

void RewardedVideoButtonToggle::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] { UpdateNow(); }, 500ms);
}

void RewardedVideoButtonToggle::UpdateNow() {
    isReady_ = SpawnRewardedVideo::IsAvailable();
    // Either object may be null, so each is tested by itself.
    if (readyObject_) readyObject_->setVisible(isReady_);
    if (notReadyObject_) notReadyObject_->setVisible(!isReady_);
}

void RewardedVideoButtonToggle::OnClickUnavailable() {
    TaskExtensions::WrapErrors(SpawnRewardedVideo::DisplayUnavailable());
}

void AdSensitiveUI::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] { UpdateNow(); }, 1ms);
}

void AdSensitiveUI::UpdateNow() {
    // The shift is relative to the current y: with an offset of 200, 900 becomes 700 and later 900
    // again. Repeated shifts in one direction would add up.
    if (std::exchange(adsVisible_, MainAdBarVisible()) != adsVisible_)
        setY(y() + (adsVisible_ ? -offsetY_ : offsetY_));
}

bool PrivacyOptions::IsRequired() const {
    return ServiceLocator::Compliance && ComplianceManager::ShouldShowPrivacySettingsButton();
}

ScreenTask PrivacyOptions::ShowForm() {
    // Held until the form is done; without an action the click does nothing.
    const Action action = BeginAction();
    if (action) co_await ServiceLocator::Compliance->OnPrivacySettingsClicked();
}

}

#include "moc_ad_widgets.cpp"
