/*
 * Starts the crash SDK from a JSON settings section and fills in the player's details as a report
 * goes out. Init reads the switch and the token, then registers BeforeSend, which finds the
 * manager through ServiceLocator and hands it the report. The isEnabled_ flag that Init sets gates
 * breadcrumbs, the test notice and the report's context alike. Reading the settings and leaving
 * breadcrumbs run under Harmlessly, so an exception there becomes an error line.
 */
#include "analytics/bug_snag_manager.h"

#include <nlohmann/json.hpp>

#include "platform/crashes/crash_reporter.h"
#include "player/player.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "schema/services/discovery.pb.h"
#include "services/identity/user_account.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.BugSnagManager");

// A build that isn't a release is "staging" against the production environment and "dev"
// otherwise, also while no environment is set.
static std::string ReleaseStage() {
    if (GameConstants::IsReleaseBuild) return "release";
    return Environment::Current && Environment::Current->IsProduction() ? "staging" : "dev";
}

// The SDK outlives the run that started it.
static bool BeforeSend(CrashReport& report) {
    return ServiceLocator::BugSnag && ServiceLocator::BugSnag->AttachContext(report);
}

bool BugSnagManager::Init() {
    // Without the resource the text is empty, and the other overload then answers false before it
    // parses anything.
    return Init(ReadTextResource("offline_instruments_config", ".json").value_or(""));
}

bool BugSnagManager::Init(std::string_view settingsJson) {
    log.Info("Initializing BugSnag");
    if (settingsJson.empty()) return false;
    Harmlessly(log, "Caught exception deserializing offline settings ", [&] {
        const Json settings = TryParseJson(settingsJson);
        // Each return in here leaves just the lambda; Init still goes on to answer isEnabled_,
        // which is false on a new manager.
        if (settings.is_discarded()) return log.Error("Failed to deserialize offline settings");
        if (!settings.is_object()) return;
        const Json* section = SafeGetDict(settings, "BugSnag");
        if (!section) return log.Error("Failed to deserialize offline settings - was not a dictionary");
        isEnabled_ = SafeGetBool(*section, "Enabled");
        // Kept even when reporting is disabled, so ApiToken answers either way.
        apiToken_ = SafeGetString(*section, "ApiToken");
        if (isEnabled_)
            CrashReporter::Current().Start({.apiKey = apiToken_,
                                            .releaseStage = ReleaseStage(),
                                            .detectsErrors = true,
                                            .beforeSend = BeforeSend});
    });
    return isEnabled_;
}

void BugSnagManager::LogBreadCrumb(const std::string& message) {
    if (!isEnabled_) return;
    Harmlessly(log, "Caught exception logging a bread crumb",
               [&] { CrashReporter::Current().LeaveBreadcrumb(message); });
}

void BugSnagManager::Notify() {
    if (isEnabled_) CrashReporter::Current().Notify("Test error");
}

// With several email credentials the last in the list wins, as the loop doesn't stop at the first.
static std::string Email() {
    std::string email = "none";
    if (GameState::UserAccount)
        for (const auto& credential : GameState::UserAccount->accountCredentials)
            if (credential.credentialType == Services::Identity::UserAccountCredentialType::EmailCredentials)
                email = credential.credentialKey;
    return email;
}

static std::string ScreenName() {
    const auto& social = ServiceLocator::Social;
    return social && social->Profiles() && social->Profiles()->Me() ? social->Profiles()->Me()->screenName
                                                                    : "none";
}

bool BugSnagManager::AttachContext(CrashReport& report) const {
    if (!isEnabled_) return false;
    auto& account = report.metadata["account"];
    // The user is set only when both are there; a report without them still gets the place and the
    // locale.
    if (GameState::GameAccount && GameState::Player) {
        report.user = {Text(GameState::Player->Id()), Email(), ScreenName()};
        account["player_id"] = report.user->id;
    }
    if (const auto& place = GameState::GeoIp) {
        account["country"] = place->country();
        account["ip"] = place->ip_raw();
        account["city"] = place->city();
    }
    if (const auto& preferences = ServiceLocator::Preferences; preferences && !preferences->Locale().empty())
        account["locale"] = preferences->Locale();
    // Missing details don't drop a report, they just leave their keys out.
    return true;
}

}
