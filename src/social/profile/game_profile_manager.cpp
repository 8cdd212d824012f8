/*
 * Sends the player's metadata, level and score to the social service. Ordinary calls are held to
 * an interval, while a level rise or a suspend sends regardless of it. FollowPlayer needs the
 * player to exist already, as it subscribes to that player's events.
 */
#include "social/profile/game_profile_manager.h"

#include "player/model_events.h"
#include "player/player.h"
#include "player/rules/matchmaking.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "social/profile/shown_profile.h"

namespace Zedoza::Game {

constexpr double SyncIntervalSeconds = 300;

GameProfileManager::MetaAndLevel GameProfileManager::GetMetaAndLevel() {
    const Player& player = *GameState::Player;
    return {GenerateMetadata(player, GameTime::Now()).dump(), player.Record().highest_level_completed()};
}

void GameProfileManager::FollowPlayer() {
    const auto send = [this](const auto&...) { TaskExtensions::WrapErrors(UpdateProfileMeta(true)); };
    levelUp_ = LevelUpModelEvent::Subscribe(*GameState::Player, send);
    suspend_ = Application::OnSuspend.Subscribe(send);
}

QCoro::Task<bool> GameProfileManager::UpdateProfileMeta(bool isForced) {
    const double now = RealTime();
    // A last send at 100 blocks unforced calls up to and including 400. The lowest starting value
    // lets the first call through.
    if (!isForced && now - lastSync_ <= SyncIntervalSeconds) co_return true;
    const auto& social = ServiceLocator::Social;
    if (!GameState::Player || !social || !social->Profiles()) co_return false;

    // Set after the checks, so a call without player or service does not use up the interval, and
    // before the wait, so unforced calls do not overlap the request.
    lastSync_ = now;
    const auto [meta, level] = GetMetaAndLevel();
    const auto score = ShownProfile::MyScore();
    co_return co_await social->Profiles()->UpdatePlayerMeta(meta, level, score);
}

}
