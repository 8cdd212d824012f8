/*
 * Sets up a duel between a player and a bot on the sample content and sends commands to each by
 * id. The manager is put in the global service locator and initialized before the players are
 * looked up, and taken out at the end so that other tests don't meet it.
 */
#include "commands/pipeline/multiplayer_manager.h"

#include <gtest/gtest.h>

#include "commands/battle/tower_commands.h"
#include "player/sample_content.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Duel, HasTwoPlayersWhoTakeCommandsOfTheirOwn) {
    SampleGame game;
    ServiceLocator::MultiplayerManager = std::make_shared<MultiplayerManager>(game.content);
    ServiceLocator::MultiplayerManager->Init();

    const auto player = GameState::GetPlayer(MultiplayerManager::PlayerId);
    const auto bot = GameState::GetPlayer(MultiplayerManager::BotId);
    EXPECT_EQ(bot->Record().tower_placement_states_size(), 5);
    EXPECT_TRUE(bot->IsTowerClassUnlocked(schema::Splash));
    EXPECT_FALSE(bot->IsTowerClassUnlocked(schema::AntiAir));

    EXPECT_TRUE(
        Await(PlayerCommand::Enqueue(BuyTowerCommand::Create(), MultiplayerManager::BotId))->successful());
    // The purchase shows in the bot's record alone. An id that is neither player's gets a failed
    // result.
    EXPECT_EQ(bot->Record().tower_states_size(), 1);
    EXPECT_EQ(player->Record().tower_states_size(), 0);
    EXPECT_FALSE(Await(PlayerCommand::Enqueue(BuyTowerCommand::Create(), 3))->successful());
    ServiceLocator::MultiplayerManager = nullptr;
}
