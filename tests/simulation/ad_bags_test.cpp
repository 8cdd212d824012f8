/*
 * Checks what bags dropped by killed enemies contain, how long they lie and how a touch selects
 * them. AdBagGame fixes the settings and stops the usual spawning, so bags come only from
 * KillEnemy. The tests then read adBagInfos, and let the bags run out or open one by command.
 */
#include <gtest/gtest.h>

#include "commands/battle/ad_bag_command.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "schema/content/damage.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// Every enemy drops a bag, two at most.
struct AdBagGame : BattleGame {
    AdBagGame() {
        content->Add(KnownETs::AdBagFeature, "e_feature_ad_bag", "feature {}", {schema::Feature});
        Config().set_ad_bag_max(2);
        Config().set_ad_bag_min_chance(2);
        Config().set_ad_bag_max_chance(2);
        Config().set_ad_bag_duration(10);
        Config().set_ad_bag_coin_min(2);
        Config().set_ad_bag_coin_max(2);
        Config().set_ad_bag_upgrade_min(3);
        Config().set_ad_bag_upgrade_max(5);
        Config().set_ad_bag_tower_min(1);
        Config().set_ad_bag_tower_max(1);
        Config().set_ad_bag_merge_level_max_diff_from_best_tower(5);
        Start();
        // Sent after Start, so that no wave adds enemies whose bags would upset the counts.
        loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    }
    void KillEnemy(float distance = 400) {
        const auto enemy = AddEnemy(SampleContent::Enemy, distance);
        // Set before the enemy dies, as the bag is worth a multiple of it: 4 coins times the fixed
        // factor 2 make the 8 expected below.
        enemy->coinReward = 4;
        enemy->ApplyDamage(10, schema::DamageTypeNormal);
        Step();
    }
};

TEST(AdBags, HoldWhatTheirTypeSaysAndNoMergeLevelsWithoutTowers) {
    std::map<AdBagType, int> types;
    AdBagGame game;
    for (int i = 0; i < 40; ++i) {
        game.KillEnemy();
        const AdBagInfo& bag = *game.State().adBagInfos.back();
        ++types[bag.type];
        if (bag.type == AdBagType::Coins) EXPECT_EQ(bag.amount, 8);
        if (bag.type == AdBagType::UpgradeCurrency) EXPECT_TRUE(bag.amount >= 3 && bag.amount <= 5);
        // Bags last 10 seconds. Letting each one go keeps the limit of two from blocking the next
        // drop.
        game.Run(10.1f, 0.1f);
        EXPECT_TRUE(game.State().adBagInfos.empty());
    }
    // 40 bags are enough for both remaining types to turn up, and there are no towers for a merge
    // level to go by.
    EXPECT_EQ(types.size(), 2u);
    EXPECT_FALSE(types.contains(AdBagType::MergeLevel));
}

TEST(AdBags, HoldNoCoinsForAFullPurse) {
    AdBagGame game;
    // With this many coins the purse counts as full, so not one of 20 bags may hold more.
    game.State().localPlayer->GrantBigResource(KnownETs::Coins, 1e10, GameTime::Now(),
                                               GrantContextType::Admin);
    for (int i = 0; i < 20; ++i) {
        game.KillEnemy();
        EXPECT_NE(game.State().adBagInfos.back()->type, AdBagType::Coins);
        game.Run(10.1f, 0.1f);
    }
}

TEST(AdBags, AreSelectedByATapAndGoWhenOpened) {
    AdBagGame game;
    // The third kill finds two bags lying and adds none, so the ids are 0 and 1.
    for (const float distance : {400.0f, 700.0f, 750.0f}) game.KillEnemy(distance);
    ASSERT_EQ(game.State().adBagInfos.size(), 2u);
    std::vector<std::int32_t> selected;
    const auto selections = game.loop.RegisterForGameEvent<GameEvents::AdBagSelected>(
        [&](const GameEvents::AdBagSelected& event) { selected.push_back(event.adBagId); });

    const Vector2 bag = game.State().adBagInfos[1]->position;
    game.Drag(bag + Vector2{0, 100}, {bag + Vector2{0, 70}});  // the finger rolls
    game.Tap(bag);                                             // too soon after the first
    game.Run(1.1f);
    // The wait is over, so these two touches fail by themselves: one lies 90 off the bag, the
    // other travels 40, where the first travelled 30.
    game.Tap(bag + Vector2{0, 90});
    game.Drag(bag, {bag + Vector2{40, 0}});
    EXPECT_EQ(selected, std::vector{1});

    // Opens the bag with id 1, and the next step carries it out. The other bag must stay.
    PlayerCommand::Enqueue(AdBagCommand::Create(AdBagType::Coins, 1, 8));
    game.Step();
    ASSERT_EQ(game.State().adBagInfos.size(), 1u);
    EXPECT_EQ(game.State().adBagInfos[0]->id, 0);
}

}
