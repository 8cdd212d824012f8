/*
 * Sends economy commands to a small sample game and checks error texts, balances and the player's
 * record. Send answers with an empty text on success. Hold sets a balance and Held reads it, and
 * tests change the content before the commands that depend on it. Time passes only when a test
 * moves the game's clock, so the limits of subscriptions, offers and regeneration can be checked
 * to the second.
 */
#include <gtest/gtest.h>
#include <limits>

#include "commands/economy/offer_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/economy/purchase_shop_item_command.h"
#include "commands/economy/resource_commands.h"
#include "commands/pipeline/receipts.h"
#include "commands/progression/reward_commands.h"
#include "commands/session/session_commands.h"
#include "common/texts/text.h"
#include "player/features/piggy_bank.h"
#include "player/features/progressive_iap_manager.h"
#include "player/features/shop_contents.h"
#include "player/meta_game.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

// Prices can depend on earlier purchases: the first hourly item is free, the second takes 15 of 20
// gems. The item with two prices costs 5 gems, yet a second one is refused with 15 left, so enough
// gems alone do not make it affordable.
TEST(PurchaseShopItem, ChargesWhatItsCheckPromised) {
    struct Case {
        const char* item;
        int times;
        std::int32_t gems;
        std::string error;  // of the last time
        std::int32_t gemsLeft, hammers;
    };
    for (const Case& c :
         std::vector<Case>{{"two_prices", 1, 5, "", 0, 1},
                           {"two_prices", 1, 4, "Couldn't afford shop item for item id two_prices", 4, 0},
                           {"two_prices", 2, 20, "Couldn't afford shop item for item id two_prices", 15, 1},
                           {"hourly", 1, 0, "", 0, 1},
                           {"hourly", 2, 20, "", 5, 2},
                           {"gift", 2, 20, "Couldn't afford shop item for item id gift", 20, 1},
                           {"planks", 1, 20, "", 15, 0},
                           {"ad_chest", 1, 0, "", 0, 1},
                           {"unpriced", 1, 20, "Couldn't charge costs correctly for item unpriced", 20, 0},
                           {"pack", 1, 20, "Incorrect command to redeem an IAP item", 20, 0}}) {
        SCOPED_TRACE(Text(c.item, " x", c.times));
        MetaGame game;
        game.Hold(G::Gems, c.gems);
        const auto buy = [&] {
            return game.Send(PurchaseShopItemCommand::Create(game.Item(c.item), KnownETs::MainShopEtid));
        };
        for (int i = 1; i < c.times; ++i) buy();
        // Asked right before the last purchase and on the same state, so check and command have to
        // agree.
        EXPECT_EQ(
            PurchaseShopItemCommand::CanPurchase(*game.player, game.Item(c.item), KnownETs::MainShopEtid),
            c.error.empty());
        EXPECT_EQ(buy(), c.error);
        EXPECT_EQ(game.Held(G::Gems), c.gemsLeft);
        EXPECT_EQ(game.Held(G::Hammers), c.hammers);
    }
    // The item itself exists, but 404 is no shop that sells it, and the purchase is refused.
    MetaGame game;
    EXPECT_EQ(game.Send(PurchaseShopItemCommand::Create(game.Item("gift"), 404)),
              "Couldn't find an item by id gift");
}

// Of the priorities 2, 1 and 2 in the first catalog two entries remain, and the lookup returns a
// 2. Shelf b comes first in the shop's text, but takes precedence over shelf a once its
// requirement is met, so the order of the text does not decide.
TEST(ShopContents, DropAnItemBehindAHigherOneAndSellFromTheLastShelf) {
    MetaGame game;
    game.content->Add(1, "e_one",
                      "shop_catalog { contents { item_id: 'x' priority: 2 } contents { item_id: 'x' "
                      "priority: 1 } contents { item_id: 'x' priority: 2 } }");
    game.content->Add(
        2, "e_two",
        "shop_catalog { contents { item_id: 'x' priority: 7 } contents { item_id: 'x' priority: 8 } }");
    game.content->Add(3, "e_three",
                      "shop { shelves { key: 'b' value { data_sources { static { entity_template_id: 2 } "
                      "requirements { unlock " +
                          Needs("b") +
                          " } } } } shelves { key: 'a' value { data_sources {} data_sources { static { "
                          "entity_template_id: 1 } } } } }");
    EXPECT_EQ(FetchAll(*game.player, 3, game.Now()).front().contents.size(), 2u);
    EXPECT_EQ(FindShopItem(*game.player, 3, "x", game.Now())->priority(), 2);
    game.player->SetCounter("b", 1);
    EXPECT_EQ(FindShopItem(*game.player, 3, "x", game.Now())->priority(), 7);
}

TEST(TrustedPurchases, PayOnceAndBookTheirPrice) {
    MetaGame game;
    game.Send(ApplyTrustedPurchaseCommand::Create(G::GemPack));
    // This sale brings its own grants and still books its price, which makes 998 cents for both.
    // The product without an IAP adds nothing.
    game.Send(ApplyTrustedPurchaseCommand::Create(G::GemPack, MakeResourceGrants(G::Hammers, 3)));
    EXPECT_EQ(game.Send(ApplyTrustedPurchaseCommand::Create(G::Gift)),
              Text("Provided ET had no IAP ", G::Gift));
    EXPECT_EQ(game.player->Record().lifetime_spend_cents(), 998);

    // Codes are compared without regard to case, also beyond ASCII, as ü has to match Ü. The
    // repeat pays nothing: 3 hammers from the purchase and 10 from the code make 13.
    const auto redeem = [&](const char* code) {
        return game.Send(
            ApplyTrustedPromotionCodeCommand::Create(code, MakeResourceGrants(G::Hammers, 10), true));
    };
    EXPECT_EQ(redeem("frühling"), "");
    EXPECT_EQ(redeem("FRÜHLING"), "Duplicate promotion code applied!");
    EXPECT_EQ(game.Held(G::Gems), 70);
    EXPECT_EQ(game.Held(G::Hammers), 13);
    EXPECT_TRUE(ClaimSubscriberRewardsCommand::CanClaim(*game.player));
}

// One purchase has to complete the offer that sells the pack, move the progressive offer on and
// pay the gems. A second device that gets the receipt later must end up with the same result.
TEST(TrustedPurchases, SettleWhatSoldThemOnEachDeviceThatTheyReach) {
    MetaGame game;
    game.content->Components(G::Offer).mutable_lto()->set_iap_entity_template_id(G::GemPack);
    game.clock.Advance(2.5 * G::Day);
    game.Send(StartLTOCommand::Create(G::Offer));
    game.Send(ClaimNextProgressiveIapRewardsCommand::Create());
    // A copy from before the purchase, for the second device. A reference would follow the live
    // record and contain the purchase.
    const schema::Player tablet = game.player->Record();
    const auto expectSettled = [&] {
        EXPECT_EQ(game.player->Record().lto_state().at(G::Offer).completion_count(), 1);
        EXPECT_EQ(ProgressiveIapManager::GetState(*game.player).index(), 2);
        EXPECT_EQ(game.Held(G::Gems), 70);
    };
    game.Send(ApplyTrustedPurchaseCommand::Create(G::GemPack, {}, "GPA.1"));
    expectSettled();

    const schema::Player phone = game.player->Record();
    // With the older state back in place, what expectSettled finds next has to come from the
    // phone's record through CarryOver.
    game.player->Record() = tablet;
    game.Reload();
    game.Seat();
    Receipts::CarryOver(phone, *game.player);
    expectSettled();
}

TEST(TrustedPurchases, RenewALapsedSubscriptionWithoutASecondTrial) {
    MetaGame game;
    game.content->Components(SampleContent::Subscription).mutable_iap()->set_free_promotion_duration_days(7);
    const auto tell = [&](DateTime expiry) {
        game.Send(ActivateTrustedSubscriptionCommand::Create(SampleContent::Subscription, "store-1", expiry));
    };
    const DateTime endOfTrial = game.Now() + FromSeconds(7 * G::Day);
    tell(endOfTrial);
    // One second before its end the trial must survive the lapse command. At the exact end it
    // moves to the inactive subscriptions.
    game.clock.Advance(7 * G::Day - 1);
    game.Send(LapseSubscriptionsCommand::Create(game.Now()));
    EXPECT_TRUE(game.player->IsSubscriptionActive());

    game.clock.Advance(1);
    game.Send(LapseSubscriptionsCommand::Create(game.Now()));
    EXPECT_FALSE(game.player->IsSubscriptionActive());
    EXPECT_EQ(game.player->Record().subscriptions().inactive_subscriptions_size(), 1);

    // The renewal runs for seven days from now, just as long as the trial, so its length must not
    // make it one. It also leaves the inactive list, and both activations together book 999 cents.
    tell(endOfTrial + FromSeconds(7 * G::Day));
    EXPECT_TRUE(game.player->IsSubscriptionActive());
    EXPECT_FALSE(IsSubscriptionOnTrial(*game.player, game.Now()));
    EXPECT_EQ(game.player->Record().subscriptions().inactive_subscriptions_size(), 0);
    EXPECT_EQ(game.player->Record().lifetime_spend_subscription_cents(), 999);
}

TEST(ResourceCommands, StayWithinTheWallet) {
    MetaGame game;
    const auto grant = [&](std::int32_t etid, std::int32_t amount) {
        return game.Send(GrantResourceCommand::Create(etid, amount, "test"));
    };
    // The wallet begins with 100 coins, so 101 are too many and 100 take it to exactly zero.
    EXPECT_EQ(grant(G::Coins, -101), "Adjusting resource 49774 by -101 will make it negative");
    EXPECT_EQ(grant(G::Coins, -100), "");
    EXPECT_EQ(grant(G::Gift, 1), Text(G::Gift, " is not a resource"));

    // Buys planks and pays with gems. One plank would come to 0 gems and is refused rather than
    // given away, 42 cost too much, and 40 use up the last gem.
    const auto convert = [&](std::int32_t planks) {
        return game.Send(ResourceConversionCommand::Create(G::Planks, planks, "test", G::Gems));
    };
    EXPECT_EQ(convert(0), "Can't convert to non positive number");
    EXPECT_EQ(convert(1), "Bad currency conversion amount returned 0 x 49777");
    EXPECT_EQ(convert(42), Text("Couldn't afford resource ", G::Planks, " 42"));
    EXPECT_EQ(convert(40), "");
    EXPECT_EQ(TakeRaised(*game.player, schema::ModelEvent::kCurrencyConverted), 1);
    EXPECT_EQ(game.Held(G::Gems), 0);

    // Added to the planks already held, this would overflow 32 bits. The balance stops at the
    // limit, and the grant still succeeds.
    EXPECT_EQ(grant(G::Planks, std::numeric_limits<std::int32_t>::max()), "");
    EXPECT_EQ(game.Held(G::Planks), 100'000);
}

// Energy is paid hourly, once the hour has passed: exactly 1 hour pays nothing, 2.5 hours pay 2
// and leave the timer at hour 3. Payment stops when 5 are held, so 3 units fill up in two hours
// and the timer stays at 3. In steps of 2 the balance goes 2, 4, 6 and the timer rests at 4. With
// a maximum of 3 it never reaches 5, and the timer keeps moving on to hour 87'601.
TEST(RegenerateResources, PaysWholePeriodsAndKeepsTheTimersPhase) {
    struct Case {
        std::int32_t held, amount, maxValue;
        double hoursAway;
        std::int32_t heldAfter;
        double timerHours;
    };
    for (const Case& c : {Case{0, 0, 9, 1, 0, 1}, Case{0, 0, 9, 2.5, 2, 3}, Case{3, 0, 9, 3.5, 5, 3},
                          Case{0, 2, 9, 9, 6, 4}, Case{0, 0, 3, 87'600.5, 3, 87'601}}) {
        MetaGame game;
        auto& energy = *game.content->Components(G::Energy).mutable_resource();
        game.Hold(G::Energy, c.held);
        energy.set_regenerate_resource_amount(c.amount);
        energy.set_max_value(c.maxValue);
        const DateTime start = game.Now();
        game.clock.Advance(c.hoursAway * G::Hour);
        // The unknown id and the gems come first and must not keep the energy behind them from
        // being served.
        game.Send(RegenerateResourcesCommand::Create({404, G::Gems, G::Energy}));
        EXPECT_EQ(game.Held(G::Energy), c.heldAfter);
        EXPECT_EQ(
            ToSeconds(ToDateTime(game.player->Record().regenerating_resource_state().at(G::Energy)) - start),
            c.timerHours * G::Hour);
    }
}

// The day that passes with 5 units held must not be paid out once 3 are spent. Units on loan help
// to fill the wallet: 3 lasting and 2 expiring ones make 5, and the loan outlives that day.
TEST(RegenerateResources, GivesNothingBackThatWasSpentFromAFullWallet) {
    for (const std::int32_t expiring : {0, 2, 5}) {
        MetaGame game;
        game.Hold(G::Energy, 0);
        game.Hold(G::Energy, 5 - expiring);
        GrantList loan = MakeResourceGrants(G::Energy, expiring);
        loan[0].set_grant_type(schema::ExpiringResourceGrant);
        loan[0].set_expiring_seconds(2 * G::Day);
        game.Send(OfferWallGrantCommand::Create(loan[0]));
        game.clock.Advance(G::Day);
        ASSERT_EQ(game.Held(G::Energy), 5);

        game.Send(GrantResourceCommand::Create(G::Energy, -3, "battle"));
        game.Send(RegenerateResourcesCommand::Create({G::Energy}));
        EXPECT_EQ(game.Held(G::Energy), 2) << expiring << " of them expiring";
    }
}

// An offer that ran out returns after its duration and its pause: 3600 + 600 = 4200 seconds are
// too few, 4201 are enough. After a purchase the pause counts from there, so 601 seconds do, but
// can_recur_success is needed as well. An offer bought without being started waits just as long.
TEST(LimitedTimeOffers, RecurAsTheirTermsSay) {
    struct Case {
        const char* terms;
        bool isStarted, isBought;
        double seconds;
        bool canStart;
    };
    const char* always = "can_recur: true can_recur_success: true";
    for (const Case& c :
         {Case{"", true, false, 9999, false}, Case{"can_recur: true", true, false, 4200, false},
          Case{"can_recur: true", true, false, 4201, true}, Case{"can_recur: true", true, true, 9999, false},
          Case{always, true, true, 600, false}, Case{always, true, true, 601, true},
          Case{always, false, true, 601, true}}) {
        SCOPED_TRACE(Text(c.terms, " after ", c.seconds));
        MetaGame game;
        game.content->Add(G::Offer, "e_offer",
                          Text("lto { duration_seconds: 3600 recur_frequency_seconds: 600 ", c.terms, " }"));
        if (c.isStarted) EXPECT_EQ(game.Send(StartLTOCommand::Create(G::Offer)), "");
        if (c.isBought) game.Send(MarkLTOCompleteCommand::Create(G::Offer));
        game.clock.Advance(c.seconds);
        EXPECT_EQ(game.Send(StartLTOCommand::Create(G::Offer)), c.canStart ? "" : "Could not start LTO");
    }
}

// The window opens weekly for two days. At End the offer still counts as active although claims
// pay nothing any more, and a second later the next opening is one week after Start.
TEST(ProgressiveOffer, OpensAndShutsToTheSecond) {
    constexpr std::int64_t Start = 1'767'398'400, End = 2 * 86400, Week = 7 * 86400, FarOn = 800 * Week;
    struct Case {
        std::int64_t second;
        bool isActive;
        std::int64_t next;
        std::int32_t hammers;  // for five claims
    };
    for (const Case& c : {Case{-Week, false, 0, 0}, Case{-1, false, 0, 0}, Case{0, true, End, 3},
                          Case{End - 1, true, End, 3}, Case{End, true, End, 0}, Case{End + 1, false, Week, 0},
                          Case{FarOn - 1, false, FarOn, 0}, Case{FarOn, true, FarOn + End, 3}}) {
        SCOPED_TRACE(c.second);
        MetaGame game;
        game.clock.SetDate(DateTime::FromUnixSeconds(Start + c.second));
        EXPECT_EQ(ProgressiveIapManager::IsActive(*game.player), c.isActive);
        EXPECT_EQ(ProgressiveIapManager::GetEventInfo(*game.player).nextTimestamp, Start + c.next);
        // Claims outside the window answer without an error too, so only the balance shows whether
        // they paid.
        for (int i = 0; i < 5; ++i) EXPECT_EQ(game.Send(ClaimNextProgressiveIapRewardsCommand::Create()), "");
        EXPECT_EQ(game.Held(G::Hammers), c.hammers);
        EXPECT_EQ(ProgressiveIapManager::IsComplete(*game.player), c.hammers > 0);
    }

    MetaGame game;
    game.clock.SetDate(DateTime::FromUnixSeconds(Start + End - 1));
    const DateTime offeredOn = game.Now();
    game.clock.Advance(30);
    // The clock is 29 seconds past the end. The time passed in lets the claim count for the moment
    // of the offer.
    game.Send(ClaimNextProgressiveIapRewardsCommand::Create(offeredOn));
    EXPECT_GT(game.Held(G::Hammers), 0) << "its video outlasted the window";
    // Replaces the feature with one that has no period, which has to count as inactive.
    game.content->Add(KnownETs::FeatureProgressiveIAP, "e_without_period", "feature {}");
    EXPECT_FALSE(ProgressiveIapManager::IsActive(*game.player));
}

TEST(PiggyBankCommands, FillUpToTheCapacityOfTheBankThatQualified) {
    MetaGame game;
    *game.content->Components(G::Bank).mutable_piggy_bank()->add_requirements() =
        game.content->Components(G::Gift).single_time_grant().claim_requirements().unlock(0);
    // Joined, the two texts are empty only if both commands succeeded. They do, but create no bank
    // while the requirement is unmet.
    EXPECT_EQ(
        game.Send(FillPiggyBankCommand::Create(30)) + game.Send(ResetPiggyBankReminderCommand::Create()), "");
    EXPECT_FALSE(game.player->Record().has_piggy_bank_state());

    game.player->SetCounter("gift", 1);
    game.Send(FillPiggyBankCommand::Create(30));
    // The requirement is needed to open the bank, not to go on filling it. The next amount still
    // goes in, and 30 plus the largest 32-bit number has to end at 100 without overflowing.
    game.player->SetCounter("gift", 0);
    game.Send(FillPiggyBankCommand::Create(std::numeric_limits<std::int32_t>::max()));
    game.Send(ResetPiggyBankReminderCommand::Create());
    EXPECT_EQ(PiggyBank::GetState(*game.player)->amount(), 100);
    EXPECT_EQ(
        ToSeconds(ToDateTime(PiggyBank::GetState(*game.player)->next_purchase_reminder_at()) - game.Now()),
        G::Day);
    game.Send(ResetPiggyBankCommand::Create());
    EXPECT_FALSE(PiggyBank::GetState(*game.player));
}
