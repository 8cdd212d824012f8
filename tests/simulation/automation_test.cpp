/*
 * Lets the battle run without player input and checks what the automation does with towers. The
 * booster and the hyper mode work on the player's own towers, while the duel gives a bot a
 * separate player record. Results are read from the battle state and from those records.
 */
#include <gtest/gtest.h>

#include "commands/pipeline/multiplayer_manager.h"
#include "content/templates/known_ets.h"
#include "runtime/service_locator.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

TEST(AutoMerge, JoinsOnePairAtATimeAndLeavesPlacedTowersAlone) {
    BattleGame game;
    // This tower stands on a placement, the other three on the bench. All are alike, so only its
    // place keeps it from being merged.
    const std::string placed = game.AddTower(KnownETs::FirstTowerEtid, 1, -1, 0);
    const std::string first = game.AddTower(KnownETs::FirstTowerEtid, 1, 2);
    game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    const std::string third = game.AddTower(KnownETs::FirstTowerEtid, 1, 1);
    game.Start();
    game.Run(1);
    EXPECT_EQ(game.State().activeTowerInfos.size(), 4u);  // nobody has activated it

    game.player->ActivateBooster(schema::BoosterAutoMerge);
    // Time for one merge: the tower whose id was not kept goes into first, which rises to level 2.
    // Third has no equal left but the placed one, and that is not touched.
    game.Run(2);
    EXPECT_EQ(game.State().activeTowerInfos.size(), 3u);
    EXPECT_EQ(game.Tower(placed)->merge_level(), 1);
    EXPECT_EQ(game.Tower(first)->merge_level(), 2);
    EXPECT_EQ(game.Tower(third)->merge_level(), 1);
}

TEST(AutoMerge, PlaysAloneInTheDevelopersHyperMode) {
    BattleGame game;
    game.Start();
    game.player->SetHyperModeEnabled(true);
    game.player->ToggleHyperModeDebug();
    // Nobody acts during these 10 seconds, so filled placements and a level above 1 are the mode's
    // own work.
    game.Run(10);
    const auto& placements = game.player->Record().tower_placement_states();
    for (const auto& placement : placements) EXPECT_FALSE(placement.placed_tower_id().empty());
    EXPECT_GT(game.player->GetHighestTowerMergeLevel(), 1);
}

TEST(Duel, TheBotBuysMergesAndPlacesTowersOfItsOwn) {
    BattleGame game;
    game.Start();
    // Shared by the whole program, so it is set up before the duel and reset at the end, or later
    // tests would find this game's players.
    ServiceLocator::MultiplayerManager = std::make_shared<MultiplayerManager>(game.content);
    ServiceLocator::MultiplayerManager->Init();
    game.loop.SetupForMultiplayer({1, 2}, {KnownETs::FirstStageEtid, KnownETs::FirstStageEtid});
    game.Run(10);

    const auto bot = ServiceLocator::MultiplayerManager->GetPlayer(2);
    EXPECT_GT(bot->GetHighestTowerMergeLevel(), 1);
    EXPECT_FALSE(bot->Record().tower_placement_states(0).placed_tower_id().empty());
    // Player 1 has no towers of their own, so whatever the bot does must not land in the wrong
    // record.
    EXPECT_TRUE(ServiceLocator::MultiplayerManager->GetPlayer(1)->Record().tower_states().empty());
    // Counts the bot's towers on the field, which must agree with its record.
    int towersOfBot = 0;
    for (const auto& tower : game.State().activeTowerInfos) towersOfBot += tower->playerId == 2;
    EXPECT_EQ(towersOfBot, bot->Record().tower_states_size());
    ServiceLocator::MultiplayerManager.reset();
}

}
