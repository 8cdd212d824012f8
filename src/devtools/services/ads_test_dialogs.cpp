/*
 * Runs two test dialogs, one for adverts and one for consent, which show the services' state as
 * text and pass button presses on to them. Both hand their Render to KeepFresh with an interval of
 * 100 ms, so a handler just changes something and leaves it to the next redraw to show it. Playing
 * a video takes a longer way: the task goes to Follow, which stores its result for Render to pick
 * up.
 */
#include "devtools/services/ads_test_dialogs.h"

#include "ads/consent/compliance_manager.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "common/guid.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/service_locator.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<AdsTestDialog> adsRegistered;
static const QmlType<ComplianceTestDialog> complianceRegistered;

// --- Adverts -----------------------------------------------------------------------------------------------

QCoro::Task<> AdsTestDialog::Display() { return ShowDialog<AdsTestDialog>("UI/Dialogs/AdsTestDialog"); }

void AdsTestDialog::Show() {
    // No handler calls Render itself, so without this a toggle or a finished video would leave the
    // old text on the screen.
    KeepFresh([this] { Render(); }, 100ms);
}

void AdsTestDialog::Render() {
    const AdMediationManager& ads = *ServiceLocator::Ads;
    // The last result is stored apart and added at each redraw, because the whole text is built
    // anew and would otherwise lose it.
    debugText_ =
        ToQt(Text("Is Interstitial ready?: ", ads.IsInterstitialReady(),
                  "\nIs RV ready?: ", ads.IsRewardedVideoAvailable(),
                  "\nIs High CPM RV ready?: ", ads.IsHighCPMRewardedAdSlotReady(),
                  "\nIs High CPM ITT ready?: ", ads.IsHighCPMInterstitialReady(), "\n", lastResult_));
    // The label names what the next press does and not the present state: with test mode on it
    // reads "Disable simulated ads".
    toggleTestAdsButtonText_ =
        Environment::Current->AdTestMode() ? "Disable simulated ads" : "Enable simulated ads";
}

void AdsTestDialog::OnShowMediationDebuggerClicked() { ServiceLocator::Ads->ShowMediationDebugger(); }
void AdsTestDialog::OnShowCreativeDebuggerClicked() { ServiceLocator::Ads->ShowCreativeDebugger(); }
void AdsTestDialog::OnToggleTestAdsClicked() { Environment::Current->ToggleAdTestModeOverride(); }

void AdsTestDialog::OnPlayInterstitialClicked() {
    Follow(ServiceLocator::Ads->Videos.DisplayVideoInterstitial(NewGuid(), "AdsTestDialog"));
}

void AdsTestDialog::OnPlayRewardedVideoClicked() {
    // The name comes first and the id second, the reverse of the interstitial's call. Each showing
    // gets a new id.
    Follow(ServiceLocator::Ads->Videos.DisplayRewardedVideo("AdsTestDialog", NewGuid()));
}

// Both kinds of video end here. The task is taken by value, so the coroutine owns it for as long
// as it waits.
ScreenTask AdsTestDialog::Follow(QCoro::Task<VideoAdDisplayResult> showing) {
    // Held until the coroutine ends, so the action lasts until the result is stored.
    const Action action = BeginAction();
    lastResult_ = (co_await showing).ToString();
}

// --- Consent -----------------------------------------------------------------------------------------------

QCoro::Task<> ComplianceTestDialog::Display() {
    return ShowDialog<ComplianceTestDialog>("UI/Dialogs/ComplianceTestDialog");
}

void ComplianceTestDialog::Show() {
    KeepFresh([this] { Render(); }, 100ms);
}

void ComplianceTestDialog::Render() {
    debugText_ = ToQt(ServiceLocator::Compliance->DebugGetComplianceDialogString());
    // Asked again at each redraw, so the button can appear or vanish while the dialog is open, for
    // instance after a consent reset.
    hasPrivacySettings_ = ComplianceManager::ShouldShowPrivacySettingsButton();
    toggleGDPRWhitelistText_ = Environment::Current->ComplianceDebugGeographyTestDevicesEnabled()
                                   ? "Disable GDPR whitelist"
                                   : "Enable GDPR whitelist";
}

void ComplianceTestDialog::OnPrivacySettingsButtonClicked() {
    TaskExtensions::WrapErrors(ServiceLocator::Compliance->OnPrivacySettingsClicked());
}

void ComplianceTestDialog::OnResetCmpClicked() { ComplianceManager::DebugResetCMP(); }

void ComplianceTestDialog::OnRewshowCmpClicked() {
    TaskExtensions::WrapErrors(ServiceLocator::Compliance->DebugShowCmpForExistingUser());
}

void ComplianceTestDialog::OnSetGDPRApplies(bool doesApply) {
    ComplianceManager::DebugOverrideGDPRApplies(doesApply);
}

void ComplianceTestDialog::OnToggleGDPRWhitelistClicked() {
    Environment::Current->ToggleComplianceDebugGeographyTestDevicesEnabledOverride();
}

}

#include "moc_ads_test_dialogs.cpp"
