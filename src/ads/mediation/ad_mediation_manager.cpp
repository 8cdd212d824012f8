/*
 * Starts the mediation SDK once settings and consent allow it, has the adverts loaded and passes
 * SDK events to the part that handles their kind. Init leads to StartSdk, which subscribes to
 * everything before it initialises the SDK. Default adverts load as soon as the SDK is ready,
 * while high-CPM, MRec and app-open adverts also wait for the experiments. Withdrawn consent leads
 * to TearDown, which stops it all.
 */
#include "ads/mediation/ad_mediation_manager.h"

#include <QStringList>

#include "ads/consent/compliance_manager.h"
#include "ads/mediation/ad_rules.h"
#include "ads/mediation/conversion_events.h"
#include "analytics/analytics_manager.h"
#include "commands/session/flag_commands.h"
#include "common/texts/qt_text.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/experiments/experiment_names.h"
#include "platform/ads/ad_partners.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/sound_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdMediationManager");

static AdMediation& Mediation() { return AdMediation::Current(); }

static std::optional<std::vector<std::string>> GetAdUnitIdsToInitialize() {
    const std::string listed = ServiceLocator::RemoteConfiguration->GetString("InitializeAdUnitIds", "");
    // No list gives an empty optional, which differs from an empty list: "," would give the
    // latter. Blank pieces are dropped, so "a, ,b" becomes a and b.
    if (listed.empty()) return {};
    std::vector<std::string> ids;
    for (const QString& piece : ToQt(listed).split(','))
        if (!piece.trimmed().isEmpty()) ids.push_back(piece.trimmed().toStdString());
    return ids;
}

// Has to run before the SDK is initialised, so that the networks start with the right option, and
// again when consent changes.
static void ConfigureMetaCompliance() {
    if (ComplianceManager::GetMetaAdditionalConsentStatus() == false)
        AudienceNetwork::Current().SetDataProcessingOptions({"LDU"});  // limited data use
}

// Lessons about videos ask for it, and whatever only a video opens.
static void NoteLackOfConsent(bool isLacking) {
    constexpr std::string_view Flag = SavedFlags::RefusesAdverts;
    // Sends a command only on a change, otherwise every start would send one.
    if (GameState::Player->CheckFlag(Flag) != isLacking) SetFlagCommand::Send(Flag, isLacking);
}

static void LogSDKVersion() {
    ServiceLocator::Analytics->SetPlayerProperty("max_sdk_version", Mediation().Version());
    for (const AdMediation::Network& network : Mediation().MediatedNetworks())
        ServiceLocator::Analytics->SetPlayerProperty("max_adapter_version_" + network.Name,
                                                     network.AdapterVersion);
}

// False means only that the settings couldn't be loaded. Without consent, or on a disabled
// platform, the result is still true, but no SDK runs.
QCoro::Task<bool> AdMediationManager::Init() {
    const auto configured = AdSettings::Load();
    if (!configured) {
        log.Error("Failed to init ad mediation - global settings could not be loaded");
        co_return false;
    }
    const PlatformAdSettings& platform = configured->PlatformSettings.at(Device::Current().platform);
    // Consent is asked for only where adverts are enabled. On a disabled platform nothing counts
    // as lacking, so the flag is cleared.
    const bool lacksConsent = platform.Enabled && !co_await ServiceLocator::Compliance->CanRequestAds();
    NoteLackOfConsent(lacksConsent);
    if (platform.Enabled && !lacksConsent) {
        settings_ = platform;
        Harmlessly(log, "Failed to start the ad mediation ", [this] { StartSdk(); });
    }
    Frequency.LoadRuntimeConfiguration(GameState::RawAdConfiguration);
    co_return true;
}

void AdMediationManager::StartSdk() {
    ConfigureMetaCompliance();
    const auto keep = [this](Subscription subscription) {
        subscriptions_.push_back(std::move(subscription));
    };
    // All subscriptions come before Initialize, or an early event could be missed.
    keep(Mediation().OnInitialized.Subscribe([this] { OnSdkInitialized(); }));
    keep(Mediation().OnAdEvent.Subscribe([this](const AdEvent& event) { OnAdEvent(event); }));
    keep(ServiceLocator::ViewEvents->Subscribe(schema::ViewEvent::kRemoteConfigUpdated,
                                               [this](const auto&) { OnPlayerExperimentsLoaded(); }));
    keep(ServiceLocator::Compliance->OnConsentWithdrawn.Subscribe([this] {
        ConfigureMetaCompliance();
        // A withdrawal may leave some adverts permitted; then only the Meta option changes and the
        // mediation runs on.
        if (ConsentPlatform::Current().CanRequestAds()) return;
        NoteLackOfConsent(true);
        TearDown();
    }));
    keep(ServiceLocator::Sound->OnDeviceMuteStateChanged.Subscribe(
        [](bool isMuted) { Mediation().SetMuted(isMuted); }));

    // The subscription above reports only changes, so the present state is passed on here.
    Mediation().SetMuted(ServiceLocator::Sound->IsDeviceMuted());
    Mediation().Initialize({.SdkKey = settings_.MediationKey,
                            .UserId = Text(GameState::GameAccount->gameAccountId),
                            .IsVerbose = Environment::Current->IsDebugEnabled(),
                            .AdUnitIds = GetAdUnitIdsToInitialize()});
    bids_.InitAmazonAPS();
    InitIronSourceAdQuality();
    MRec.HideMRecAd();
}

// The handler around the whole body keeps a failure here from ending StartSdk, whose remaining
// steps still run.
void AdMediationManager::InitIronSourceAdQuality() const try {
    if (settings_.IronSrcAppKey.empty()) return;
    AdQuality::Current().Start(settings_.IronSrcAppKey);
    AdQuality::Current().SetUserId(Text(GameState::Player->Id()));
} catch (const std::exception& error) {
    log.Error("Failed to initialize IronSource Ad Quality ", error.what());
}

void AdMediationManager::TearDown() {
    MRec.HideMRecAd();
    // Dropped before the parts are stopped, so that events caused by the stopping don't come back
    // to this class.
    subscriptions_.clear();
    // From here a late experiment update loads nothing, because OnPlayerExperimentsLoaded tests
    // this flag.
    isInitialized_ = false;
    bids_.Stop();
    Videos.Stop();
    AppOpen.Stop();
    Banner.DestroyBannerAd();
    MRec.DestroyMrecAd();
    settings_ = {};
}

void AdMediationManager::OnSdkInitialized() {
    isInitialized_ = true;
    // The SDK and the experiments may be ready in either order, and whichever comes second starts
    // the loading. The second test catches a configuration that arrived before StartSdk
    // subscribed.
    if (isExperimentStateReady_ || ServiceLocator::RemoteConfiguration->HasRemoteConfigLoaded())
        OnExperimentsLoadedAndSdkInitialized();
    Videos.Rewarded.LoadDefault();
    Videos.Interstitials.LoadDefault();
    // Raised after the default adverts have been requested, though they needn't have loaded yet.
    OnReady.Raise();
    LogSDKVersion();
    ConversionEvents::TrackAppOpen();
}

// Runs on each update of the remote configuration, not just the first, so what it calls must bear
// repetition.
void AdMediationManager::OnPlayerExperimentsLoaded() {
    isExperimentStateReady_ = true;
    if (isInitialized_) OnExperimentsLoadedAndSdkInitialized();
}

void AdMediationManager::OnExperimentsLoadedAndSdkInitialized() {
    // Comes first, so that the settings reflect the player's experiments before the adverts below
    // are requested.
    settings_.OnPlayerExperimentsLoaded();
    Videos.Interstitials.LoadHighCPM();
    Videos.Rewarded.LoadHighCPM();
    // Any variant from 1 up turns the format on; 0 leaves it off.
    if (PlayerVariant(ExperimentNames::MRecAds) >= 1) MRec.InitializeMRecAdIfNotInitialized();
    if (PlayerVariant(ExperimentNames::AppOpenAds) >= 1) AppOpen.LoadAppOpenAd();
}

void AdMediationManager::OnAdEvent(const AdEvent& event) {
    // Reported for every kind of advert, before the event reaches the part that handles it.
    if (event.What == AdEvent::Type::RevenuePaid) reports_.OnRevenuePaid(event);
    if (event.What == AdEvent::Type::Clicked) reports_.OnClicked(event);
    switch (event.Kind) {
        case AdKind::Interstitial:
        case AdKind::Rewarded: return Videos.OnEvent(event);
        case AdKind::Banner: return Banner.OnEvent(event);
        case AdKind::MRec: return MRec.OnEvent(event);
        case AdKind::AppOpen: return AppOpen.OnEvent(event);
    }
}

// --- For developers

void AdMediationManager::WhenReady(void (AdMediation::*operation)()) {
    const auto run = [operation] { (Mediation().*operation)(); };
    // Before the SDK is ready the operation waits for it. The subscription is kept with the
    // others, so a TearDown in the meantime cancels it.
    if (isInitialized_) run();
    else subscriptions_.push_back(Mediation().OnInitialized.Subscribe(run));
}

std::vector<std::string> AdMediationManager::MaxTargettingKeywords() {
    const std::int32_t quality = GameState::Player->Record().itt_quality_score();
    // The limits belong to the upper tier: 39 is low, 40 and 69 are medium, 70 is high. Besides
    // returning the keywords, this sends both values to the analytics as player properties.
    const std::string tier = quality < 40 ? "low" : quality < 70 ? "medium" : "high";
    ServiceLocator::Analytics->SetPlayerProperty("user_quality", tier);
    ServiceLocator::Analytics->SetPlayerProperty("user_quality_rating", quality);
    return {Text("user_quality:", tier), Text("user_quality_rating:", quality)};
}

}
