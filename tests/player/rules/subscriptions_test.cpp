/*
 * Drives subscriptions and subscriber gifts on a fresh SampleGame whose clock the tests move,
 * since expiry and daily gifts turn on the time passed in. ActivateSubscription records what a
 * store reports, LapseSubscriptions ends what has run out, and the player's flags, spend and
 * status signal are read back afterwards. Gifts are looked up with CheckForSubscriberGrants and
 * taken by a claim command that carries the pending grantCount. The last test covers the stored ad
 * revenue samples.
 */
#include "player/rules/subscriptions.h"

#include <gtest/gtest.h>

#include "commands/progression/reward_commands.h"
#include "commands/run_command.h"
#include "common/texts/text.h"
#include "player/rules/spending.h"
#include "player/sample_content.h"
#include "runtime/clock/time_zone.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Subscriptions, CountEachPaymentOnce) {
    SampleGame game;
    Player& player = *game.player;
    std::string changes;
    const auto listener =
        player.SubscriptionStatusChanged.Subscribe([&](bool isActive) { changes += isActive ? '+' : '-'; });
    const auto tell = [&](DateTime expiry) {
        ActivateSubscription(player, SampleContent::Subscription, "store-1", expiry, game.Now(), "GooglePlay",
                             0);
        return player.Record().lifetime_spend_subscription_cents();
    };
    const DateTime week = game.Now() + FromSeconds(7 * 86400);

    // The expiry tells payments apart: the same one twice stays at 999 cents, and one a week later
    // adds another 999 to make 1998.
    EXPECT_EQ(tell(week), 999);
    EXPECT_EQ(tell(week), 999) << "told again, not paid again";
    EXPECT_EQ(tell(week + FromSeconds(7 * 86400)), 1998);
    EXPECT_TRUE(player.IsSubscriptionActive());
    EXPECT_TRUE(AreAdsDisabled(player));
    EXPECT_EQ(GetRevCode(player), "(0-20s)");
    // The second and third reports find the subscription already active, so the signal has fired
    // once.
    EXPECT_EQ(changes, "+");
}

TEST(Subscriptions, OutliveTheirPlan) {
    for (const bool isOlderSave : {false, true}) {
        SCOPED_TRACE(isOlderSave);
        SampleGame game;
        Player& player = *game.player;
        const auto tell = [&](std::int32_t plan, const char* id) {
            ActivateSubscription(player, plan, id, game.Now() + std::chrono::days(7), game.Now());
        };
        tell(SampleContent::Subscription, "store-1");
        if (isOlderSave)
            player.Record().mutable_subscriptions()->mutable_active_subscriptions(0)->clear_group_id();
        // The player was initialised with this same content object, so its plan disappears while
        // the subscription is still running.
        game.content->Components(SampleContent::Subscription).clear_iap();
        EXPECT_TRUE(player.IsSubscriptionActive());
        EXPECT_FALSE(HasActiveSubscription(player, "another"));

        game.clock.Advance(8 * 86400);
        // Day 8 is past the first expiry on day 7. The renewal names no plan (0) but a known id,
        // and moves the expiry to day 15, so the lapse that follows must leave it active.
        tell(0, "store-1");
        LapseSubscriptions(player, game.Now(), {});
        EXPECT_TRUE(player.IsSubscriptionActive());

        game.clock.Advance(8 * 86400);
        LapseSubscriptions(player, game.Now(), {});
        EXPECT_FALSE(player.IsSubscriptionActive());
        tell(0, "store-2");
        EXPECT_TRUE(player.IsSubscriptionActive());
    }
}

TEST(Subscriptions, EndByTheWordOfTheStoreThatBillsThem) {
    struct Case {
        const char* store;
        int days;
        bool isActive;
    };
    // The subscription runs for 7 days and is billed by AppleAppStore. That store ends it on day
    // 8, while another store's word leaves it active on day 8 and ends it by day 15.
    for (const Case& c :
         {Case{"GooglePlay", 8, true}, {"GooglePlay", 15, false}, {"AppleAppStore", 8, false}}) {
        SCOPED_TRACE(c.store);
        SampleGame game;
        ActivateSubscription(*game.player, SampleContent::Subscription, "1",
                             game.Now() + std::chrono::days(7), game.Now(), "AppleAppStore");
        game.clock.Advance(c.days * 86400.0);
        LapseSubscriptions(*game.player, game.Now(), c.store);
        EXPECT_EQ(game.player->IsSubscriptionActive(), c.isActive);
    }
}

TEST(Subscriptions, AGiftWaitsOnEachDayWhateverTheHour) {
    const TimeZone berlin("CET-1");
    SampleGame game;  // begins at one in the morning
    Player& player = *game.player;
    EXPECT_FALSE(CheckForSubscriberGrants(player, game.Now()));
    SetGratis(player, true);

    double hours = 0;
    // Hours count from the start, which is 01:00 local time, so 22.9 is 23:54 on the first day and
    // 23.1 is 00:06 on the second.
    for (const auto& [hour, isDue] : {std::pair(20.0, true),
                                      {22.9, false},
                                      {23.1, true},  // past midnight there
                                      {46.9, false},
                                      {56.0, true},
                                      {72.0 + 7, true},
                                      {192.0, true},  // five days later: today's
                                      {192.1, false}}) {
        game.clock.Advance((hour - hours) * 3600);
        hours = hour;
        const auto pending = CheckForSubscriberGrants(player, game.Now());
        ASSERT_EQ(pending.has_value(), isDue) << hour;
        if (!pending) continue;
        EXPECT_EQ(pending->grants[0].grant_amount(), 3);
        // An empty error message means the claim went through; the rows that expect no gift rely
        // on the claim before them.
        EXPECT_EQ(Execute(game, ClaimSubscriberRewardsCommand::Create(pending->grantCount))->error_message(),
                  "");
    }
}

TEST(Subscriptions, AGiftDoesNotComeWithEachTimeZone) {
    TimeZone zone("UTC");
    SampleGame game;
    SetGratis(*game.player, true);
    int gifts = 0;
    for (int hour = 0; hour < 24; ++hour) {
        // A POSIX zone counts westward: at hour 5 "ABC5" is UTC-5, and at hour 13 "ABC-11" is
        // UTC+11, both at midnight. The 24 midnights fall on just two calendar dates, hence the
        // limit of 2 gifts.
        zone.MoveTo(Text("ABC", hour > 12 ? hour - 24 : hour).c_str());  // where it is midnight
        if (const auto pending = CheckForSubscriberGrants(*game.player, game.Now())) {
            Execute(game, ClaimSubscriberRewardsCommand::Create(pending->grantCount));
            ++gifts;
        }
        game.clock.Advance(3600);
    }
    EXPECT_LE(gifts, 2);
}

TEST(AdRevenue, KeepsTheLatestSamplesOfEachKind) {
    SampleGame game;
    for (int i = 1; i <= 60; ++i) RecordAdRevenue(*game.player, "rewarded", i, game.Now(), true);
    // Samples 1 to 10 have been dropped, leaving 11 to 60.
    EXPECT_EQ(game.player->Record().ad_revenue_records().at("rewarded_high").records_size(), 50);
    EXPECT_EQ(GetAverageCPM(*game.player, "rewarded", 3), 12) << "of the oldest that are kept: 11, 12, 13";
    EXPECT_EQ(GetAverageCPM(*game.player, "banner", 3), 0);
}
