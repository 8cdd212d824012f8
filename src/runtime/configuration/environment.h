#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/configuration/application_version.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"

namespace schema::discovery {
class GlobalConfiguration;
}

namespace Zedoza::Game {

enum class EnvironmentType { Unknown, Local, Dev, Staging, Production };

// The build and the device that the game runs on, and what service discovery said about both.
class Environment {
public:
    static inline std::shared_ptr<Environment> Current;  // empty until loaded; a restart loads it anew
    static void Load();
    // From the lines of the build's own resource, such as "version=1.4.7".
    Environment(std::string_view description, std::string_view environmentName);

    EnvironmentType Type = EnvironmentType::Unknown;
    LogLevel MinLogLevel = LogLevel::On;
    ApplicationVersion AppVersion;
    std::string BuiltOnString;
    std::string XqVersion = "Unknown";

    // Filled by service discovery.
    std::shared_ptr<const schema::discovery::GlobalConfiguration> Configuration;
    std::optional<ApplicationVersion> LatestVersion;
    bool NewVersionIsAvailable = false;

    // Filled when the player is identified.
    std::string RawOverrides;        // JSON
    bool UnsampleLogs = false;       // keep every log line of this player
    bool LogToTraceService = false;  // and copy it to the trace log
    std::string AndroidAppSetId;
    void GetAndroidAppSetId();

    bool IsProduction() const { return Type == EnvironmentType::Production; }
    bool IsDebugEnabled() const { return !IsProduction(); }
    static bool Local() { return Current && Current->Type == EnvironmentType::Local; }
    // Ahead of what the store offers, as the build is that its reviewers see.
    // Waits for what the store's reviewers alone see.
    bool IsReviewableBuild() const { return !LatestVersion || AppVersion.IsAfter(*LatestVersion); }

    // The device.
    static std::string Platform();        // "android" or "ios"
    std::int32_t AndroidVersion() const;  // SDK level
    bool IsAboveAndroidNougat() const { return AndroidVersion() > 25; }
    bool IsAndroidNougatOrBelow() const { return !IsAboveAndroidNougat(); }
    // Waits for a phone's own program.
    bool IsAndroidNougat() const { return AndroidVersion() == 24 || AndroidVersion() == 25; }
    std::string SystemLocale() const;               // "pt-BR"
    std::string DeviceLanguageApproximate() const;  // "PT"
    std::string DeviceId() const;
    std::string AdvertisingId() const;  // the device id where there is none

    // Where content is downloaded from, once Configuration is there.
    std::string AssetBasePath() const;
    std::string AssetPath() const;

    std::string MainPlayerStateBlobName() const;
    std::vector<std::string> SaveStateBlobNames() const { return {MainPlayerStateBlobName()}; }

    // Switches that developers turn for the rest of the run.
    bool AdTestMode() const { return adTestModeOverride_.value_or(!GameConstants::IsReleaseBuild); }
    bool DoSimulatedAds() const { return adTestModeOverride_.value_or(!IsProduction()); }
    void ToggleAdTestModeOverride() { adTestModeOverride_ = !AdTestMode(); }
    bool ComplianceDebugGeographyTestDevicesEnabled() const {
        return complianceDebugGeographyOverride_.value_or(!IsProduction());
    }
    void ToggleComplianceDebugGeographyTestDevicesEnabledOverride() {
        complianceDebugGeographyOverride_ = !ComplianceDebugGeographyTestDevicesEnabled();
    }

    // Reads an integer of the remote configuration. The content floor, which knows it, puts its own reader
    // here.
    static inline std::int32_t (*RemoteInt)(std::string_view key, std::int32_t missing) =
        [](std::string_view, std::int32_t missing) { return missing; };
    static std::int32_t RateAppVersion() {
        return RemoteInt("rate_app_version", GameConstants::DefaultAppReviewVersion);
    }
    // Waits for a picture check on the device.
    static bool DoLocalImageVerification() { return RemoteInt("do_local_image_verification", 0) > 0; }
    // On a phone an advert is an absence too, and so is the store's sheet: neither may end in a restart. Nor
    // may a game sleep on while another device plays for hours.
    static std::int32_t SuspendReloadSeconds() {
        return std::clamp(RemoteInt("suspend_reload_seconds", GameConstants::DefaultSuspendReloadSeconds),
                          5 * 60, 60 * 60);
    }

    static constexpr std::int64_t AppId = GameConstants::AppId;
    static constexpr bool AutoConfirmSocialNetworkConflict = true;
    static constexpr bool DoAppReview = true;
    // Unused, down to the splash page.
    static constexpr bool SaveAsJSON = true;
    static constexpr bool DoSoftAppReview = false;
    static constexpr bool PromptAppReview = false;
    static constexpr bool Prompt = false;
    static constexpr bool ShowSplashPage = true;
    static bool FTUEDebugEnabled() { return !GameConstants::IsReleaseBuild; }
    static bool AdjustSandboxMode() { return !GameConstants::IsReleaseBuild; }
    static std::vector<std::string> FacebookTokenPermissions() {
        return {"public_profile", "user_friends", "email"};
    }

    // Two secrets, whatever they are called, so never shown or logged. Unused: the game reads its Settings.
    static const std::string& RedaDuruSessionId();  // signingText: signs requests
    static const std::string& XCodeBuildVersion();  // helpIntegrityText: for the digest of a team's help

private:
    std::optional<bool> adTestModeOverride_;
    std::optional<bool> complianceDebugGeographyOverride_;
};

}
