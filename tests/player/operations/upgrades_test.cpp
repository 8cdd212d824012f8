/*
 * Checks how cards and hammers turn into upgrade levels, how first cards unlock towers and
 * power-ups, and how class stars get dearer. Each test builds its own SampleGame, so no state
 * passes from one to the next. Content or the wallet is changed first, then the player is called,
 * and the outcome is read back from the record or from the raised events. Paying and levelling are
 * separate calls: SpendUpgradeCosts takes the price and IncreaseUpgradeLevel raises the level
 * without asking for one.
 */
#include <gtest/gtest.h>

#include "content/experiments/experiment_manager.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/rules/card_needs.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

TEST(Upgrades, CostCardsAndHammersUpToTheLastLevel) {
    SampleGame game;
    Player& player = *game.player;
    const std::int32_t tower = KnownETs::FirstTowerEtid, card = SampleContent::FirstTowerCard;
    player.GrantResource(card, 100, game.Now(), GrantContextType::Admin);
    EXPECT_FALSE(player.CanUpgrade(tower)) << "no hammers";
    player.GrantResource(KnownETs::UpgradeCurrency, 100, game.Now(), GrantContextType::Admin);
    // The four upgrades cost 2 + 3 + 4 + 5 = 14 cards, so 13 are one too few and 14 are enough.
    // The last round leaves 100 cards in the wallet, which the sums below start from.
    for (const auto& [cards, needsMore] : {std::pair{13, true}, {14, false}, {100, false}}) {
        player.SetCardCount(tower, cards, game.Now(), GrantContextType::Admin);
        EXPECT_EQ(NeedsCards(player, tower), needsMore) << cards;
    }

    int upgrades = 0;
    // The price depends on the current level, so it has to be paid before the level goes up. The
    // loop ends when the payment is refused at level 5, with 86 cards and 50 hammers still left.
    for (; player.SpendUpgradeCosts(tower); ++upgrades) player.IncreaseUpgradeLevel(tower);

    EXPECT_EQ(upgrades, 4);
    EXPECT_EQ(player.GetUpgradeLevel(tower), 5);
    EXPECT_TRUE(player.IsMaxUpgradeLevel(tower));
    EXPECT_EQ(player.GetResourceValue(card, game.Now(), true), 100 - 2 - 3 - 4 - 5);
    EXPECT_EQ(player.GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), true), 100 - 5 - 10 - 15 - 20);
    EXPECT_FALSE(NeedsCards(player, tower));
    EXPECT_FALSE(player.IsMaxUpgradeLevel(SampleContent::PowerUp)) << "it has no last level";
    EXPECT_TRUE(NeedsCards(player, SampleContent::PowerUp));
}

TEST(Upgrades, TakeTheCostOfTheExperiment) {
    SampleGame game;
    auto& cost = *game.content->Components(SampleContent::PowerUp).mutable_upgrade_cost();
    cost.add_experiment_cost_components()->add_upgrade_cost_curves()->set_min_card_cost(8);
    const auto cards = [&] { return game.player->GetUpgradeCost(SampleContent::PowerUp)->towerCards; };
    game.player->InitializeExperiments();
    EXPECT_EQ(cards(), 8) << "without an experiment, too";
    // Just one cost component was added above, so the value 1 finds none and the price falls back
    // to the normal curve's 3 cards.
    game.player->Experiments()->ReceiveRemoteConfig({{"cost_component_e_power_up_variant_01", "1"}});
    EXPECT_EQ(cards(), 3) << "there is no such variant";
}

TEST(Upgrades, OfUtilitiesGrowTheBoard) {
    SampleGame game;
    Player& player = *game.player;
    for (const int mergeLevel : {1, 1, 3}) player.CreateTower(mergeLevel);
    // Drops the events of creating the towers, so that the list read at the end holds just what
    // the upgrades raised.
    player.Events().TakeRaised();

    player.IncreaseUpgradeLevel(SampleContent::MergeBoardSlots);
    player.IncreaseUpgradeLevel(SampleContent::PowerUpSlots);
    player.IncreaseUpgradeLevel(KnownETs::MinMergeLevel);

    EXPECT_EQ(player.Record().mb_cell_states_size(), 5);
    EXPECT_EQ(player.Record().power_up_slot_states_size(), 2);
    EXPECT_EQ(player.Record().min_merge_level(), 2);
    // The least merge level is now 2: the two towers of level 1 are lifted to it, while the third,
    // 7_2, keeps its 3. Ids count from zero, and one event names both lifted towers.
    EXPECT_EQ(player.GetTowerStateById("7_1")->merge_level(), 2);
    EXPECT_EQ(player.GetTowerStateById("7_2")->merge_level(), 3);
    const auto events = player.Events().TakeRaised();
    ASSERT_EQ(events.size(), 1u);
    ASSERT_EQ(events[0].min_merge_level_upgraded().tower_ids_size(), 2);
    EXPECT_EQ(events[0].min_merge_level_upgraded().tower_ids(1), "7_1");
}

TEST(Unlocks, FollowTheFirstCard) {
    SampleGame game;
    Player& player = *game.player;
    // Without an active tower the unlock check has to choose one for the class itself.
    player.Record().clear_active_towers();
    player.GrantResource(SampleContent::RareTowerCard, 1, game.Now(), GrantContextType::Admin);
    player.GrantResource(SampleContent::PowerUpCard, 1, game.Now(), GrantContextType::Admin);

    player.CheckForUnlockedTowers();
    player.CheckForUnlockedPowerUps();

    EXPECT_TRUE(player.IsUnlocked(SampleContent::RareTower));
    EXPECT_FALSE(player.IsUnlocked(SampleContent::PoisonTower));
    EXPECT_TRUE(player.IsUnlocked(SampleContent::PowerUp));
    EXPECT_TRUE(player.IsUnlocked(SampleContent::PowerUpSlots));
    EXPECT_EQ(player.GetActiveTowerEtid(schema::Normal), KnownETs::FirstTowerEtid)
        << "the common one becomes active";
    EXPECT_EQ(player.GetNumUnlockedTowers(), 2);
}

TEST(TowerClasses, RiseByStars) {
    SampleGame game;
    EXPECT_EQ(game.player->GetTowerClassUpgradeCost(schema::Splash), 2);
    EXPECT_EQ(game.player->IncTowerClassStars(schema::Splash), 1);
    // The price follows the stars already held: 2 for the first, 5 for the second. Stars of one
    // class leave the others at 0.
    EXPECT_EQ(game.player->GetTowerClassUpgradeCost(schema::Splash), 5);
    EXPECT_EQ(game.player->GetTowerClassStars(schema::Normal), 0);
}
