/*
 * Checks the player's balances: plain whole amounts, coins held as a BigDouble, units that expire
 * and resources that regenerate. Grants, payments and direct settings go through the player, with
 * a negative grant serving as a payment. The tests then compare the returned balance, the balance
 * read back and the change told in the raised event. Time stands still until a test advances the
 * game's clock, which makes expiry and regeneration exact to the second.
 */
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/record_values.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Wallet, KeepsPlainAmountsWithinTheirLimits) {
    SampleGame game;
    Player& player = *game.player;
    constexpr std::int32_t gems = KnownETs::PremiumCurrency;
    // A least amount above zero shows that spending stops there and not at 0.
    game.content->Components(gems).mutable_resource()->set_min_value(5);

    struct Case {
        const char* name;
        BigDouble granted;
        std::int32_t amount, change;
    };
    // The cases share one player, so each starts from the amount the one before it left, beginning
    // with 20: 20 + 30 = 50, then up to the limit of 1000, then 600, then 5. Their order matters.
    for (const Case& c : {
             Case{"added", 30, 50, 30},
             Case{"up to the most", 2'147'483'647, 1000, 950},
             Case{"spent", -400, 600, -400},
             Case{"down to the least", -1e30, 5, -595},
             Case{"no change", 0, 5, 0},
         }) {
        SCOPED_TRACE(c.name);
        player.Events().TakeRaised();
        EXPECT_EQ(player.GrantResource(gems, c.granted, game.Now(), GrantContextType::Admin),
                  BigDouble(c.amount));
        EXPECT_EQ(player.GetCash(game.Now()), c.amount);
        const auto events = player.Events().TakeRaised();
        // Even a grant that changes nothing raises its event.
        ASSERT_EQ(events.size(), 1u);
        EXPECT_EQ(events[0].subject(), std::to_string(gems));
        // The event tells the change after limiting, not the amount asked for: from 50 to 1000 is
        // 950, and from 600 down to 5 is -595.
        EXPECT_EQ(events[0].resource_changed().amount_changed(), c.change);
    }
}

TEST(Wallet, AddsWithoutWrappingAround) {
    SampleGame game;
    // With the limit at the largest 32-bit number, two grants of 2,000,000,000 add up to more than
    // the type holds. The sum must be limited before it is narrowed, or it would turn negative.
    game.content->Components(KnownETs::Scrolls).mutable_resource()->set_max_value(2'147'483'647);
    for (int i = 0; i < 2; ++i)
        game.player->GrantResource(KnownETs::Scrolls, 2'000'000'000, game.Now(), GrantContextType::Admin);
    EXPECT_EQ(game.player->GetResourceValue(KnownETs::Scrolls, game.Now(), true), 2'147'483'647);
}

TEST(Wallet, HoldsCoinsAsOneBalance) {
    SampleGame game;
    Player& player = *game.player;
    EXPECT_EQ(player.GetCoins(game.Now()), 100) << "what every player starts with";
    player.GrantBigResource(KnownETs::Coins, 0.75, game.Now(), GrantContextType::Admin);
    // The plain and the big grant work on the same balance: 100 + 0.75 - 20 = 80.75.
    player.GrantResource(KnownETs::Coins, -20, game.Now(), GrantContextType::Admin);
    EXPECT_EQ(player.GetBigResourceValue(KnownETs::Coins), BigDouble(80.75));
    EXPECT_EQ(player.GetCoins(game.Now()), 80) << "prices in coins are tested with the whole part";
    // Setting a value replaces the whole balance, so the fraction of 0.75 goes as well.
    player.SetResourceValue(KnownETs::Coins, 30, game.Now(), GrantContextType::Admin);
    EXPECT_EQ(player.GetBigResourceValue(KnownETs::Coins), BigDouble(30));
    // Gems are not held as a big balance, so this grant returns 0 and leaves the 20 gems as they
    // were.
    EXPECT_EQ(player.GrantBigResource(KnownETs::PremiumCurrency, 5, game.Now(), GrantContextType::Admin),
              BigDouble(0));
    EXPECT_EQ(player.GetCash(game.Now()), 20);
}

TEST(Wallet, OnlyTellsOfAResourceThatItDoesntHold) {
    SampleGame game;
    constexpr std::int32_t fame = 60100;
    // The resource names no storage, so there is no balance to change. The grant returns 0, yet
    // its event still tells the 3 that were asked for.
    game.content->Add(fame, "e_fame", "resource { max_value: 99 }", {schema::Resource});
    EXPECT_EQ(game.player->GrantResource(fame, 3, game.Now(), GrantContextType::Admin), BigDouble(0));
    EXPECT_EQ(game.player->GetResourceValue(fame, game.Now(), true), 0);
    const auto events = game.player->Events().TakeRaised();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].resource_changed().amount_changed(), 3);
}

TEST(Wallet, CountsExpiringUnitsUntilTheirTime) {
    SampleGame game;
    Player& player = *game.player;
    player.GrantExpiringResource(KnownETs::PremiumCurrency, 3, FromSeconds(60), game.Now(),
                                 GrantContextType::Admin);
    // The last argument decides whether expiring units count: 20 lasting ones and 3 expiring ones
    // give 23 with it and 20 without.
    EXPECT_EQ(player.GetResourceValue(KnownETs::PremiumCurrency, game.Now(), true), 23);
    EXPECT_EQ(player.GetResourceValue(KnownETs::PremiumCurrency, game.Now(), false), 20);
    // At exactly 60 seconds the units are already gone; the end of their time is not part of it.
    game.clock.Advance(60);
    EXPECT_EQ(player.GetResourceValue(KnownETs::PremiumCurrency, game.Now(), true), 20);
}

TEST(Wallet, StartsRegenerationWhenAResourceIsNoLongerFull) {
    SampleGame game;
    constexpr std::int32_t hearts = 60100;
    game.content->Add(hearts, "e_hearts",
                      "resource { storage: WalletStorageLocation initial_value: 5 max_value: 99 "
                      "regenerate_resource_max_amount: 5 regenerate_resource_seconds: 600 }",
                      {schema::Resource, schema::RegeneratingResource, schema::Collectible});
    const auto spend = [&] { game.player->GrantResource(hearts, -1, game.Now(), GrantContextType::Admin); };
    // The lookup needs an entry for the resource, so this may be called only after the first
    // spending has started the timer.
    const auto due = [&] {
        return ToDateTime(game.player->Record().regenerating_resource_state().at(hearts));
    };

    const DateTime start = game.Now();
    spend();
    EXPECT_EQ(due(), start + FromSeconds(600));
    game.clock.Advance(100);
    // Spending again after 100 seconds must not move the due time, or a player who keeps spending
    // would never get a heart back.
    spend();
    EXPECT_EQ(due(), start + FromSeconds(600)) << "it is running already";
    EXPECT_TRUE(game.player->Record().collectible_timestamps().empty()) << "nothing was gained";
    game.player->GrantResource(hearts, 1, game.Now(), GrantContextType::Admin);
    EXPECT_EQ(game.player->Record().collectible_timestamps().at(hearts), game.Now().UnixSeconds());
}

TEST(Wallet, PaysWhatLastingUnitsLackWithThoseThatExpireFirst) {
    SampleGame game;
    Player& player = *game.player;
    constexpr std::int32_t gems = KnownETs::PremiumCurrency;
    // The lifetimes are out of order on purpose, so that paying in the order of granting would
    // give different results below.
    for (const int seconds : {600, 5, 60})
        player.GrantExpiringResource(gems, 3, FromSeconds(seconds), game.Now(), GrantContextType::Admin);
    game.clock.Advance(10);
    const auto pay = [&](std::int32_t price) {
        player.GrantResource(gems, -price, game.Now(), GrantContextType::Admin);
        return player.GetCash(game.Now());
    };

    // After 10 seconds the batch of 5 seconds is gone, leaving 20 lasting and 6 expiring gems. The
    // price of 15 comes from the lasting ones alone: 5 + 6 remain.
    EXPECT_EQ(pay(15), 5 + 6);
    // The 5 lasting gems go first. The missing 4 take the 3 that expire at 60 seconds and one of
    // those that expire at 600, so 2 remain.
    EXPECT_EQ(pay(9), 2);
    game.clock.Advance(100);
    EXPECT_EQ(player.GetCash(game.Now()), 2) << "the longest-lived are left";
    // A price above the balance empties it and never makes it negative.
    EXPECT_EQ(pay(50), 0);
}

TEST(Wallet, GrantsPaysAndComparesEveryWholeNumberExactly) {
    SampleGame game;
    Player& player = *game.player;
    // Scrolls are a plain amount and coins a BigDouble, so both ways of holding a balance go
    // through the same numbers.
    for (const std::int32_t etid : {KnownETs::Scrolls, KnownETs::Coins}) {
        game.content->Components(etid).mutable_resource()->set_max_value(2'147'483'647);
        player.SetResourceValue(etid, 7, game.Now(), GrantContextType::Admin);
        // Steps of about a thousandth try nearly eight thousand amounts. The end lies more than 7
        // below the limit, so amount + 7 is never cut off and each payment has to come back to
        // exactly 7.
        for (std::int64_t amount = 800'002; amount < 2'147'483'000; amount += amount / 997) {
            player.GrantResource(etid, amount, game.Now(), GrantContextType::Admin);
            ASSERT_EQ(player.GetResourceValue(etid, game.Now(), true), amount + 7);
            ASSERT_EQ(player.GrantResource(etid, -amount, game.Now(), GrantContextType::Admin), BigDouble(7));
            // A whole number must survive Floor unchanged, since a result one too low would show a
            // player less than they own.
            ASSERT_EQ(Floor(BigDouble(amount)), BigDouble(amount));
        }
    }
}
