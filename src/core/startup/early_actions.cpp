/*
 * Runs the first start-up steps: logging and basic services, a network check, service discovery,
 * outside analytics and the manifest. Each step is a coroutine that tells its outcome through
 * OnComplete(), OnFailed() or OnDiskFull(), not through a return value. The discovery reply is the
 * main data: it is checked for completeness, Configure() spreads it over GameState and
 * ServiceLocator, and CheckGates() decides whether the game may go on. Later steps read that
 * shared state, so the declared dependencies must keep bootstrap and discovery ahead of them.
 */
#include "core/startup/early_actions.h"

#include <QNetworkInformation>
#include <nlohmann/json.hpp>

#include "analytics/analytics_manager.h"
#include "analytics/bug_snag_manager.h"
#include "analytics/providers/sdk_providers.h"
#include "common/files/game_file.h"
#include "content/archive/manifest_manager.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "core/startup/parallel_dependency_executor.h"
#include "platform/analytics/analytics_sdks.h"
#include "platform/push/push_messaging.h"
#include "presentation/font_manager.h"
#include "prompts/cross_promotion/x_promo.h"
#include "runtime/application.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/logging_configuration_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/exception_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "runtime/texts/localization.h"
#include "schema/content/localization.pb.h"
#include "schema/services/discovery.pb.h"
#include "services/discovery/motd_manager.h"
#include "services/discovery/product_catalog_manager.h"
#include "services/discovery/product_initialization_results.h"
#include "services/discovery/service_discovery.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.ServiceDiscoveryDependencyAction");

QCoro::Task<> BootstrapDependencyAction::Execute() {
    // Logging is set up twice: first with the bare appender, so that it works while the
    // environment loads, then in full once Environment is there.
    LoggingConfigurationManager::EarlyConfigure(writeLog_);
    Environment::Load();
    LoggingConfigurationManager::ConfigureLogging();
    ServiceLocator::BugSnag = std::make_shared<BugSnagManager>();
    ServiceLocator::BugSnag->Init();
    ServiceLocator::Bootstrap();

    static bool isInitialAppLoad = true;  // a restart is no second start of the application
    if (std::exchange(isInitialAppLoad, false)) Stats::Count(StatsAction::application_start);

    if (!co_await ServiceLocator::LocalizationManager->EarlyInit(Application::DataFolder()))
        OnFailed("Failed to early initialize localization manager", PanicSolution::Restart);
    if (!co_await ServiceLocator::Fonts->EarlyInit(ServiceLocator::Preferences->Locale()))
        OnFailed("Failed to early initialize font manager", PanicSolution::Restart);
    OnComplete();
}

QCoro::Task<> EngineInitDependencyAction::Execute() {
    // Without a loaded backend instance() yields null, so isKnown has to be tested before the
    // state is read. Being offline is only logged; it does not fail this step.
    const bool isKnown =
        QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
    if (isKnown &&
        QNetworkInformation::instance()->reachability() == QNetworkInformation::Reachability::Disconnected)
        log.Error("Failed to reach internet during init ", "Disconnected");
    OnComplete();
    co_return;
}

static void LoadInstrumentationPayload(const std::string& payload) {
    const Json settings = TryParseJson(payload);
    // Anything but a JSON object is refused as a whole. Within an object each section is optional:
    // a missing one gives null and leaves its part of the settings as it was.
    if (!settings.is_object())
        return log.Error("Failed to parse instrumentation payload, was not a dictionary");
    if (const Json* analytics = SafeGetDict(settings, "Analytics"))
        ServiceLocator::Analytics->LoadInstrumentationConfiguration(*analytics);
    if (const Json* trace = SafeGetDict(settings, "Trace"))
        GameState::TraceMode = SafeGetBool(*trace, "Enabled");
    if (const Json* logs = SafeGetDict(settings, "Logs"))
        LoggingConfigurationManager::LoadInstrumentationSettings(*logs);
}

// The services that discovery configures, whether or not the game may then be played.
static void Configure(const schema::discovery::ServiceDiscoveryResponse& reply) {
    // An unset protobuf message reads as a default instance, so presence is asked for explicitly,
    // and null means that the server sent no location. The copy does not depend on the reply's
    // lifetime.
    GameState::GeoIp = reply.has_geo_ip_information()
                           ? std::make_shared<schema::discovery::GeoIpInformation>(reply.geo_ip_information())
                           : nullptr;
    ServiceLocator::Time = std::make_shared<TimeManager>();
    ServiceLocator::Time->Synchronize(reply.current_time_nano());
    GameState::RawAdConfiguration = reply.ads_configuration();
    GameState::RawAdPlatformConfiguration = reply.ads_platform_configuration();
    GameState::RawInstrumentationConfiguration = reply.instruments_configuration();
    ServiceLocator::MOTDs->Init(reply.motds_configuration());
    ServiceLocator::UniversalGameConfiguration = std::make_shared<UniversalGameConfigurationManager>();
    ServiceLocator::UniversalGameConfiguration->Init(reply.universal_game_config());
    ServiceLocator::XPromo = std::make_shared<XPromoManager>();
    ServiceLocator::XPromo->Init(reply.x_promos_configuration());

    // Without an instrumentation payload the trace mode comes from the app's extra settings, with
    // the present value as the default, so a missing key changes nothing. With a payload that key
    // is not looked at.
    if (reply.instruments_configuration().empty())
        GameState::TraceMode =
            SafeGetInt(reply.app_details().app_configuration().extra(), "TraceMode", GameState::TraceMode);
    else LoadInstrumentationPayload(reply.instruments_configuration());
}

// Returns the reason to refuse the start, or nothing if the game may go on. The first gate that
// closes wins: with the app down and the region restricted, the player gets the maintenance
// notice.
static std::optional<StartupFailure> CheckGates(const schema::discovery::ServiceDiscoveryResponse& reply) {
    const auto say = [](const char* key) { return Loc::alize(schema::System, key); };
    const auto& configuration = reply.app_details().app_configuration();
    if (configuration.app_down())
        return StartupFailure{say("maintenance_header"), say("load_failed_body"),
                              configuration.app_down_message(), PanicSolution::AppDown};
    if (reply.is_geo_restricted()) {
        const auto text = say("geo_restricted_body");
        return StartupFailure{say("geo_restricted_header"), text, text, PanicSolution::AppDown};
    }

    Environment& environment = *Environment::Current;
    const auto* platform = Services::Discovery::PlatformConfiguration(configuration);
    // No entry for this platform means no version limits: the start goes on, with LatestVersion
    // and NewVersionIsAvailable left as they were.
    if (!platform) return {};
    const ApplicationVersion newest = ApplicationVersion::Parse(platform->newest_version());
    if (newest.isValid) environment.LatestVersion = newest;
    // Example: with a minimum of 2.0, a newest of 3.0 and our version 2.5, the minimum is met and
    // nothing is refused; the later test against the newest fails, so NewVersionIsAvailable
    // becomes true. Version 1.9 would end here with PanicSolution::Update.
    if (!environment.AppVersion.IsAtleast(platform->min_version())) {
        const std::string text =
            GameConstants::IsSimulatorBuild
                ? Text("min: ", platform->min_version(), " ours ", environment.AppVersion.ToVersionString(),
                       " app ", Environment::AppId)
                : say("new_version_body");
        return StartupFailure{say("new_version_header"), text, text, PanicSolution::Update};
    }
    environment.NewVersionIsAvailable = !environment.AppVersion.IsAtleast(platform->newest_version());
    if (environment.NewVersionIsAvailable)
        log.Info("A new version is available! ", platform->newest_version());
    return {};
}

// Then a backend of the program's own can't serve either.
static bool IsDeviceFull() try {
    // 1 << 20 is 1,048,576, so the device counts as full when one mebibyte can't be written for
    // lack of space. A FileError with another cause gives false.
    constexpr std::size_t SomeRoom = 1 << 20;  // bytes
    const std::filesystem::path probe = Application::DataFolder() / "room.txt";
    GameFile::WriteAllText(probe, std::string(SomeRoom, ' '));
    std::filesystem::remove(probe);
    return false;
} catch (const FileError& error) {
    return ExceptionUtils::IsHDFull(error);
}

QCoro::Task<> ServiceDiscoveryDependencyAction::Execute() {
    ServiceLocator::ProductCatalog = std::make_shared<Services::Discovery::ProductCatalogManager>();
    const auto results = co_await ServiceLocator::ProductCatalog->Init(Environment::AppId);
    const auto& reply = results->response;
    // The code below needs both the app configuration and the server time, so a reply without
    // either is a failure. The disk is probed only then, to tell a full device from a failed
    // service.
    if (!reply || !reply->app_details().has_app_configuration() || reply->current_time_nano().empty()) {
        if (IsDeviceFull()) OnDiskFull();
        else OnFailed("Failed to load service configuration properly", PanicSolution::Restart);
        co_return;
    }
    Configure(*reply);
    if (const auto refusal = CheckGates(*reply)) {
        OnFailed(refusal->header, refusal->body, refusal->message, refusal->solution);
        co_return;
    }
    // The reply owns the configuration.
    const auto& configuration = reply->app_details().app_configuration();
    // This pointer shares ownership of the whole reply but points at the configuration within it,
    // so it stays valid after results is gone.
    Environment::Current->Configuration = {reply, &configuration};
    GameConstants::AreAdsEnabled = SafeGetBool(configuration.extra(), "adsEnabled", true);
    OnComplete();
}

QCoro::Task<> FirebaseInitDependencyAction::Execute() {
    Harmlessly(log, "The push service failed: ", [] {
        PushMessaging::Current().SetTokenRegistrationOnInit(false);  // the token is asked for later
    });
    const std::string status = co_await MobileAnalytics::Current().CheckAndFixDependencies();
    if (status != MobileAnalytics::Available) {
        const std::string message = "Could not resolve all Firebase dependencies: " + status;
        log.Error(message);
        OnFailed(message, PanicSolution::Restart);
        co_return;
    }
    // The provider is added only once the dependency check has passed.
    ServiceLocator::Analytics->AddProvider(std::make_unique<FirebaseAnalyticsProvider>(),
                                           std::make_unique<PermissiveAnalyticsSampler>());
    OnComplete();
}

QCoro::Task<> ManifestLoadDependencyAction::Execute() {
    ServiceLocator::Manifest = std::make_shared<ManifestManager>();
    const auto& discovered = GameState::ProductConfiguration->manifest;
    try {
        // Without a manifest in the product configuration the && skips Init(), and the step fails
        // just as when loading fails.
        const bool isLoaded =
            discovered && co_await ServiceLocator::Manifest->Init(
                              *discovered, Environment::Current->AppVersion, Application::DataFolder());
        if (isLoaded) OnComplete();
        else OnFailed("Failed to load manifest", PanicSolution::Restart);
    } catch (const FileError& error) {
        // Only a full disk has its own report. Any other FileError leaves this coroutine, and
        // ParallelDependencyExecutor::Run() turns it into a failure with PanicSolution::Restart.
        if (!ExceptionUtils::IsHDFull(error)) throw;
        OnDiskFull();
    }
}

}
