#pragma once

#include <string_view>

namespace Zedoza::Game::GameConstants {

inline constexpr int AppId = 65;
inline constexpr int ProductId = 26;
inline constexpr int GameDataVersion = 11;  // of the save format; part of its folder's and its blob's name
inline constexpr std::string_view AppDisplayName = "Gorvin Hollows";
inline constexpr std::string_view MainSubscriptionGroupId = "VipSubscription";
inline constexpr int ConfirmEmailTemplateId = 1;
inline constexpr int DefaultAppReviewVersion = 3;
inline constexpr int DefaultSuspendReloadSeconds = 900;
inline constexpr int MaxChatMessageLen = 750;
inline constexpr float AmplitudeSessionSampleRate = 0.1f;
inline constexpr bool CompressSocialCalls = true;
inline constexpr bool IsSimulatorBuild = false;

// Chosen before the game starts: a developer's build has its own environment and shows its tools.
inline bool IsReleaseBuild = true;
inline std::string_view EnvName = "prod";
inline void SetDeveloperBuild(bool isDeveloperBuild) {
    IsReleaseBuild = !isDeveloperBuild;
    EnvName = isDeveloperBuild ? "dev" : "prod";
}

inline bool AreAdsEnabled = true;  // service discovery may switch all ads off

}
