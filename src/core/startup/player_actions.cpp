/*
 * Brings in the player: signs in, connects storage, loads the save through the simulation and sets
 * up what depends on it. SignIn() puts the accounts in GameState, ConnectStorage() builds on their
 * session, and BeginWith() makes the loaded player the shared GameState::Player. A helper that
 * returns false has already dealt with the outcome, so its caller just stops. The smaller actions
 * at the end set up localization, fonts, features and multiplayer.
 */
#include "core/startup/player_actions.h"

#include <nlohmann/json.hpp>

#include "ads/rewards/ad_ladder_manager.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "commands/pipeline/multiplayer_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/saves/save_folder.h"
#include "content/configuration/feature_manager.h"
#include "content/configuration/remote_configuration_manager.h"
#include "core/startup/meta_game_managers.h"
#include "core/startup/tutorial_setup.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/player.h"
#include "player/rules/missed_unlocks.h"
#include "presentation/font_manager.h"
#include "prompts/cross_promotion/x_promo.h"
#include "runtime/application.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/exception_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/localization.h"
#include "services/discovery/motd_manager.h"
#include "services/discovery/product_initialization_results.h"
#include "services/identity/persistent_data_path_storage_driver.h"
#include "services/identity/user_account.h"
#include "services/identity/user_account_manager.h"
#include "services/links/promo_code_manager.h"
#include "services/storage/save_state_manager.h"
#include "services/storage/storage_manager.h"
#include "settings/account_deleted_dialog.h"

namespace Zedoza::Game {

using namespace Services::Identity;
using Services::Storage::StorageManager;

static const Logger log("Zedoza.Game.IdentifyPlayerDependencyAction");

static void ApplyOverrides(const std::string& overrides) {
    Environment& environment = *Environment::Current;
    // The raw text is kept even if it does not parse; the two flags change only when it is a JSON
    // object.
    environment.RawOverrides = overrides;
    const Json settings = TryParseJson(overrides);
    if (!settings.is_object()) return;
    environment.UnsampleLogs = DictionaryExtensions::SafeGetBool(settings, "UnsampleLogs");
    environment.LogToTraceService = DictionaryExtensions::SafeGetBool(settings, "LogsToTrace");
}

// ConnectStorage() installs this as the save state manager's RenewSession hook. On failure the
// accounts in GameState stay as they were, and the empty result goes back to the caller.
static QCoro::Task<std::optional<Services::ServiceSession>> RenewSession() {
    UserAccountManager& accounts = *ServiceLocator::UserAccountManager;
    auto renewed = co_await accounts.RenewSession();
    if (renewed) {  // so reports go out by it, too
        GameState::UserAccount = accounts.ActiveAccount();
        GameState::GameAccount = accounts.ActiveGameAccount();
    }
    co_return renewed;
}

// Needs the session of an identified account, so SignIn() calls it only after the account checks.
// It reports its own failure through the action.
static QCoro::Task<bool> ConnectStorage(IdentifyPlayerDependencyAction& action) {
    const auto storage = std::make_shared<StorageManager>(ServiceLocator::UserAccountManager->Session());
    ServiceLocator::StorageManager = storage;
    const bool isConnected = co_await storage->InitializeSaveStateManager(
        ServiceLocator::Time, Environment::Current->SaveStateBlobNames());
    storage->SaveStateManager()->RenewSession = RenewSession;
    if (!isConnected)
        action.OnFailed("Failed to initialize saved state manager successfully", PanicSolution::Restart);
    co_return isConnected;
}

// False: the action has reported why, or the account-deleted notice holds the start-up.
static QCoro::Task<bool> SignIn(IdentifyPlayerDependencyAction& action) {
    const std::string version = Environment::Current->AppVersion.ToVersionString();
    ServiceLocator::UserAccountManager = std::make_shared<UserAccountManager>(
        std::make_unique<PersistentDataPathStorageDriver>(Application::DataFolder()), Environment::AppId,
        version, ServiceLocator::RemoteConfiguration->ConfigurationState());

    // Set before Identify(), so that it is in place if identification has to pass a local save
    // from one game account to another.
    ServiceLocator::UserAccountManager->HandOverSave = [](std::int64_t gameAccountId, std::int64_t heirId) {
        SaveFolder(Application::DataFolder()).HandOver(gameAccountId, heirId);
    };

    const IdentifyUserResult result = co_await ServiceLocator::UserAccountManager->Identify();
    // Neither OnComplete() nor OnFailed() is called on this path, so the step stays in progress
    // behind the dialog. Scheduled notifications are cleared first, so that they don't go on
    // calling the player back to a deleted account.
    if (result.errorCode == UserAccountErrorCodes::AccountDeleted) {
        LocalNotifManager().ClearAllScheduledLocalNotifs();
        AccountDeletedDialog::Display();
        co_return false;
    }
    if (result.errorCode != UserAccountErrorCodes::OK) {
        action.OnFailed(
            Text("An error occurred connecting you to your account, please try again soon. Error code ",
                 result.errorCode),
            PanicSolution::Restart);
        co_return false;
    }
    // An OK code alone isn't enough: the lines below dereference the account, so a missing one
    // ends the step here.
    if (!result.activeAccount) {
        action.OnFailed("Failed to make it through login flow", PanicSolution::Restart);
        co_return false;
    }
    if (!result.playerOverrides.empty()) ApplyOverrides(result.playerOverrides);

    GameState::UserAccount = result.activeAccount;
    GameState::GameAccount = result.activeGameAccount;
    const bool isNewInstall = result.resultCode == IdentifyUserResultCode::NewInstall;
    if (isNewInstall) Stats::Count(StatsAction::install);
    Trace::Log("Identified User");
    log.Info("User Account: ", GameState::UserAccount->userAccountId,
             ", Game Account: ", GameState::GameAccount->gameAccountId);
    ServiceLocator::Analytics->SetUserId(GameState::GameAccount->gameAccountId);
    if (!co_await ConnectStorage(action)) co_return false;
    ServiceLocator::Analytics->SetTokens(GameState::UserAccount->sessionToken,
                                         GameState::GameAccount->sessionToken);
    // LogInstall() waits until analytics has the id and both tokens.
    if (isNewInstall) ServiceLocator::Analytics->LogInstall();
    co_return true;
}

static void BeginWith(std::shared_ptr<Player> player) {
    // The shared player is set first, because code called below may look it up in GameState.
    // InitializeExperiments() has to come before Experiments() is dereferenced for the remote
    // configuration.
    GameState::Player = player;
    player->InitializeExperiments();
    player->BeginSession();
    const auto& remote = ServiceLocator::RemoteConfiguration;
    remote->LoadQuarvaneExperiments(GameState::ProductConfiguration->experiments,
                                    {player->Record(), *player, *player});
    remote->OnPlayerLoaded(*player->Experiments());
    GrantMissedUnlocks(*player);
    ServiceLocator::AdLadders->Init(*player);
    ServiceLocator::XPromo->OnPlayerLoaded();
    // Tracing needs the player's id, so it can't be configured earlier. Service discovery may have
    // changed TraceMode by now.
    Trace::Configure(Environment::AppId, player->Id(), Environment::Current->AppVersion.ToVersionString(),
                     GameState::TraceMode);
}

// blobId is taken by value: the coroutine keeps its own copy while it waits for the signed URL. An
// unsuccessful request gives an empty result.
static QCoro::Task<LogSpooler::SignedUrl> RequestLogFileUrl(std::string blobId) {
    const auto result = co_await ServiceLocator::StorageManager->GetSignedUrl(
        {.action = Services::Storage::SignedUrlAction::Post, .blobName = "LogFile", .blobId = blobId});
    co_return result.successful ? LogSpooler::SignedUrl(result.storageUrl) : std::nullopt;
}

QCoro::Task<> IdentifyPlayerDependencyAction::Execute() {
    log.Info("Beginning identify player action");
    // Declared outside the try so that the result can be used after it. The try covers sign-in and
    // the loading of the save, where a full disk gets its own report; another FileError goes on to
    // the executor.
    SimulationInitializationResult simulation;
    try {
        if (!co_await SignIn(*this)) co_return;
        simulation = co_await ServiceLocator::SimulationManager->Init(
            GameState::GameAccount->gameAccountId, Environment::Current->AppVersion.ToVersionString(),
            ServiceLocator::StorageManager->SaveStateManager(), false);
    } catch (const FileError& error) {
        if (!ExceptionUtils::IsHDFull(error)) throw;
        OnDiskFull();
        co_return;
    }
    if (simulation.successful) {
        // The player must be in GameState before the managers are created: their Init() takes no
        // argument, so what they need of the player has to come from shared state.
        BeginWith(simulation.playerState);
        ServiceLocator::PromotionCodeManager = std::make_shared<Services::PromoCodes::PromoCodeManager>(
            ServiceLocator::UserAccountManager->Session());
        CreateUXScriptManager();
        CreateMetaGameManagers();
        ServiceLocator::MOTDs->OnPlayerLoaded();
        if (!GameConstants::IsReleaseBuild)  // by this id a developer registers a test device
            log.Info("Non-release build, player identified and has AdvertisingId: ",
                     Environment::Current->AdvertisingId());
        AdjustManager::BindAdvertisingIdIfAvailable();
        Environment::Current->GetAndroidAppSetId();
        // RequestUrl is set before LoadStorageLink() runs, so that a request made there finds the
        // callback. The call isn't awaited, and the step completes without its result.
        LogSpooler::RequestUrl = RequestLogFileUrl;
        TaskExtensions::WrapErrors(LogSpooler::LoadStorageLink());
        OnComplete();
    } else if (simulation.upgradeRequired) {
        // A second version gate: discovery has let this version in, but the simulation can still
        // ask for a newer one.
        const auto text = SystemText("new_version_body");
        OnFailed(SystemText("new_version_header"), text, text, PanicSolution::Update);
    } else {
        log.Error("Failed to initialize game sim properly: ", simulation.errorMessage);
        OnFailed("Failed to initialize game sim properly", PanicSolution::Restart);
    }
}

QCoro::Task<> LocalizationInitDependencyAction::Execute() {
    try {
        if (co_await ServiceLocator::LocalizationManager->Init()) OnComplete();
        else OnFailed("Failed to initialize localization", PanicSolution::Restart);
    } catch (const FileError& error) {
        // A full disk is reported as such, while other file errors go on to the executor's Run().
        if (!ExceptionUtils::IsHDFull(error)) throw;
        OnDiskFull();
    }
}

// Without the language's font its texts are less handsome, but they are there.
QCoro::Task<> FontsInitDependencyAction::Execute() {
    // The outcome of Init() is not looked at; only an exception would fail the step, through the
    // executor.
    co_await ServiceLocator::Fonts->Init(ServiceLocator::Preferences->Locale());
    OnComplete();
}

QCoro::Task<> ContentPrepareDependencyAction::Execute() {
    ServiceLocator::Features = std::make_shared<FeatureManager>();
    // GameState::Player is dereferenced here, so this step must come after the one that identifies
    // the player.
    ServiceLocator::Features->Init(GameState::Player, *GameState::Player);
    OnComplete();
    co_return;
}

QCoro::Task<> MultiplayerInitDependencyAction::Execute() {
    // The step has no failure report of its own: an exception from Init() becomes one in the
    // executor's Run().
    co_await ServiceLocator::MultiplayerManager->Init();
    OnComplete();
}

}
