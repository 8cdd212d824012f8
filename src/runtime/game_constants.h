#pragma once

#include <string_view>

namespace Zedoza::Game::GameConstants {

inline constexpr int AppId = 65;
inline constexpr int ProductId = 26;
inline constexpr int GameDataVersion = 11;  // of the save format; part of its folder's and its blob's name
inline constexpr std::string_view EnvName = "prod";
inline constexpr std::string_view AppDisplayName = "Gorvin Hollows";
inline constexpr std::string_view MainSubscriptionGroupId = "VipSubscription";
inline constexpr int ConfirmEmailTemplateId = 1;
inline constexpr int DefaultAppReviewVersion = 3;
inline constexpr int DefaultSuspendReloadSeconds = 900;
inline constexpr int MaxChatMessageLen = 750;
inline constexpr float AmplitudeSessionSampleRate = 0.1f;
inline constexpr bool CompressSocialCalls = true;
inline constexpr bool IsReleaseBuild = true;
inline constexpr bool IsSimulatorBuild = false;

inline bool AreAdsEnabled = true;  // service discovery may switch all ads off

}
