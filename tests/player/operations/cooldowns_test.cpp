/*
 * Checks time limits and modes of a player: stacked boosters, hyper mode and the cooldown of a
 * power-up slot. The tests move the sample game's clock by hand, so the remaining seconds are
 * exact.
 */
#include <gtest/gtest.h>

#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "player/sample_content.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// A stack lasts 600 seconds and three are allowed. Two stacks less 200 seconds leave 1000, which
// still counts as 2; a third makes 1600, which counts as 3, so a fourth changes nothing.
TEST(Boosters, StackUpToTheirLimit) {
    SampleGame game;
    Player& player = *game.player;
    const auto remaining = [&] {
        return ToSeconds(player.GetBoosterRemainingDuration(schema::BoosterCoins));
    };

    player.ActivateBooster(schema::BoosterCoins);
    EXPECT_EQ(remaining(), 600);
    player.ActivateBooster(schema::BoosterCoins);
    game.clock.Advance(200);
    EXPECT_EQ(player.GetBoosterActiveStacks(schema::BoosterCoins), 2);
    player.ActivateBooster(schema::BoosterCoins);
    EXPECT_EQ(remaining(), 1600);
    EXPECT_FALSE(player.CanActiveBooster(schema::BoosterCoins)) << "a stack in use counts whole";
    player.ActivateBooster(schema::BoosterCoins);
    EXPECT_EQ(remaining(), 1600);

    // With 1600 seconds left before, the booster ended 60 seconds ago, and 61 seconds ago it was
    // still on.
    game.clock.Advance(1660);
    EXPECT_FALSE(player.IsBoosterActive(schema::BoosterCoins));
    EXPECT_TRUE(player.WasBoosterActive(schema::BoosterCoins, game.Now() - FromSeconds(61)));
    player.ActivateBooster(schema::BoosterCoins);
    EXPECT_EQ(remaining(), 600) << "counted from now, not from the old end";
}

// The subscription keeps the booster on without a stack. Stacks can still be added, but the third
// activation doesn't raise the count above 2.
TEST(Boosters, AreAlwaysOnForSubscribers) {
    SampleGame game;
    Player& player = *game.player;
    ActivateSubscription(player, SampleContent::Subscription, "store-1", game.Now() + FromSeconds(1e6),
                         game.Now());
    EXPECT_TRUE(player.IsBoosterActive(schema::BoosterTowers));
    EXPECT_EQ(player.GetBoosterActiveStacks(schema::BoosterTowers), 0);
    player.ActivateBooster(schema::BoosterTowers);
    player.ActivateBooster(schema::BoosterTowers);
    player.ActivateBooster(schema::BoosterTowers);
    EXPECT_EQ(player.GetBoosterActiveStacks(schema::BoosterTowers), 2);
}

// A multiplier set while the mode is off is kept, but 1 applies until the mode is on.
TEST(HyperMode, MultipliesOnlyWhileItIsOn) {
    SampleGame game;
    game.player->SetHyperModeMultiplier(3);
    EXPECT_EQ(game.player->GetHyperModeMultiplier(), 1);
    game.player->SetHyperModeEnabled(true);
    EXPECT_EQ(game.player->GetHyperModeMultiplier(), 3);
    EXPECT_FALSE(game.player->IsAutoMergeEnabled());
    game.player->ToggleHyperModeDebug();
    EXPECT_TRUE(game.player->IsAutoMergeEnabled());
}

// The slot is empty, so no power-up in it tells how long its cooldown may last. The 290 seconds
// are within the 300 of the sample power-up, and the end must stay as it is.
TEST(PowerUps, CoolDownThoughTheyArePutAwayBeforeTheNextStart) {
    SampleGame game;
    game.content->Components(SampleContent::PowerUp).mutable_power_up()->set_cooldown(300);
    schema::Player& record = game.player->Record();
    record.add_power_up_slot_states();  // empty by now
    const DateTime end = game.Now() + FromSeconds(290);
    (*record.mutable_cooldowns())[Player::PowerUpSlotCooldownIdBegin] = ToTimestamp(end);
    game.Reload();
    EXPECT_EQ(ToDateTime(game.player->Record().cooldowns().at(Player::PowerUpSlotCooldownIdBegin)), end);
}
