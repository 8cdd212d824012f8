#include "social/social_start.h"

#include "player/rules/matchmaking.h"
#include "runtime/application.h"
#include "runtime/environment.h"
#include "runtime/service_locator.h"
#include "runtime/settings.h"
#include "social/profile/game_profile_manager.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

QCoro::Task<InitSocialResult> StartSocialPlay() {
    const auto [meta, level] = GameProfileManager::GetMetaAndLevel();
    const auto social = std::make_shared<SocialManager>();
    ServiceLocator::Social = social;
    const InitSocialResult result =
        co_await social->Init({.accountManager = ServiceLocator::UserAccountManager,
                               .clientMetaData = meta,
                               .level = level,
                               .defaultMatchmakingScores = GetDefaultMatchmakingScores(),
                               .deviceLanguage = Environment::Current->DeviceLanguageApproximate(),
                               .dataFolder = Application::DataFolder(),
                               .isOffline = Settings::Current().isSocialOffline});
    if (!result.successful) co_return result;

    ServiceLocator::GameProfileManager->FollowPlayer();
    ServiceLocator::Teams = std::make_shared<GameTeamManager>(*social->Teams(), *social->Profiles());
    ServiceLocator::Teams->Init();
    ServiceLocator::Chat = std::make_shared<GameChatManager>(*social->Chat());
    co_return result;
}

}
