/*
 * Checks when an ad may appear, how players are sorted for ad tuning, what watching ads pays, how
 * a scratch card draws its prize and how a revenue bar grows. Cases build a MetaGame, put
 * templates written as protobuf text into its content, and send commands or call the player
 * functions directly. The outcome is read back from the player's record, the hammers held or the
 * error text that Send returns, which is empty on success. Time moves only when a test advances
 * the game's clock, so limits can be tried to the second.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <map>

#include "commands/ads/ad_reward_commands.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/ads/rewarded_play_commands.h"
#include "commands/session/admin_command.h"
#include "player/features/ad_tuning.h"
#include "player/features/progressive_ltv_bar.h"
#include "player/features/scratch_card.h"
#include "player/meta_game.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

// The rows show which rule wins. A subscriber is refused unless the ad is internal, a session that
// is too short refuses too, and a forced ad needs either enough seconds or enough levels since its
// last showing.
TEST(AdTuning, AllowsAPresentationByItsFirstDecidingRule) {
    constexpr std::int32_t Ad = KnownETs::InterstitialAdEtid;
    struct Case {
        std::string tuning;
        double secondsSinceShown;  // below 0: never
        bool isSubscriber;
        bool shouldShow;
        const char* reason;
    };
    const std::string forced = "is_forced: true seconds_between_force: 60 ";
    // In the last row the first experimental tuning has an unmet requirement, so the empty second
    // one replaces the forced rules, and the ad may show again after one second.
    for (const Case& c : std::vector<Case>{
             {"", -1, false, true, "Ad was not forced"},
             {"", -1, true, false, "Player had ads disabled"},
             {"is_internal: true", -1, true, true, "Ad was not forced"},
             {"min_seconds_since_app_start: 1", -1, false, false, "Player has not played enough"},
             {forced, -1, false, true, "Showing ad since we never have"},
             {forced, 59, false, false, "Ad was not shown because"},
             {forced, 60, false, true, "Showing ad - has been 60 seconds"},
             {forced + "min_levels_between_force: 2", 1, false, true, "Showing ad - has been 2 levels"},
             {forced + "min_levels_between_force: 3", 1, false, false, "Ad was not shown because"},
             {forced + "experimental_tuning { is_forced: true requirements " + Needs("never") +
                  " } experimental_tuning {}",
              1, false, true, "Ad was not forced"}}) {
        SCOPED_TRACE(c.tuning);
        MetaGame game;
        game.content->Add(Ad, "e_ad", "ad_tuning { " + c.tuning + " }");
        game.player->Record().set_gratis_account(c.isSubscriber);
        if (c.secondsSinceShown >= 0) {
            // The command must come first: it creates the entry for this ad, and at() on a
            // protobuf map aborts when the key is missing.
            game.Send(RecordForcedInterstitialViewedCommand::Create("wave", Ad));
            // Two levels for every ad shown before: a minimum of 2 lets it through after one
            // second, a minimum of 3 does not.
            game.player->Record()
                .mutable_forced_presentations()
                ->at(Ad)
                .set_levels_since_last_forced_interstitial(2);
            game.clock.Advance(c.secondsSinceShown);
        }
        const auto result = AdTuningComponent::ShouldShow(Ad);
        EXPECT_EQ(result.shouldShow, c.shouldShow);
        // Reasons may end in details that vary, so just the beginning is compared.
        EXPECT_TRUE(result.reason.starts_with(c.reason)) << result.reason;
    }
}

TEST(AdTuning, HoldsOnlyTheAdBarToItsFeature) {
    MetaGame game;
    // Both ads get the same tuning and the same unmet requirement, so a different answer can only
    // come from the id.
    for (const std::int32_t etid : {KnownETs::MainAdBarEtid, KnownETs::InterstitialAdEtid})
        game.content->Add(etid, "e_ad",
                          "ad_tuning {} feature { requirements { unlock " + Needs("ads") + " } }");
    EXPECT_TRUE(AdTuningComponent::ShouldShow(KnownETs::InterstitialAdEtid).shouldShow);
    EXPECT_FALSE(
        AdTuningComponent::ShouldShow(game.player->AdBarTuning(), KnownETs::MainAdBarEtid).shouldShow);
    game.player->SetCounter("ads", 1);
    EXPECT_TRUE(
        AdTuningComponent::ShouldShow(game.player->AdBarTuning(), KnownETs::MainAdBarEtid).shouldShow);
}

// With 20 levels done today, a list too short to reach the deciding positions gives Medium. A
// fourth entry of 20 gives Low, so reaching it exactly is not enough, while a sixth entry of 19
// gives High even though the fourth is 99.
TEST(AdTuning, SortsPlayersByThresholdsAtFixedPositions) {
    MetaGame game;
    game.player->Record().set_daily_levels_completed(20);
    EXPECT_EQ(GameAdTuning::GetEngagementLevel(*game.player, {1, 2, 3}), AdTuningEngagement::Medium);
    EXPECT_EQ(GameAdTuning::GetEngagementLevel(*game.player, {0, 0, 0, 20}), AdTuningEngagement::Low);
    EXPECT_EQ(GameAdTuning::GetEngagementLevel(*game.player, {99, 99, 99, 99, 99, 19}),
              AdTuningEngagement::High);
    EXPECT_EQ(GameAdTuning::GetProgressionLevel(*game.player, {}), AdTuningProgression::Low);
    game.player->Record().set_prestige_count(1);
    EXPECT_EQ(GameAdTuning::GetProgressionLevel(*game.player, {}), AdTuningProgression::High);
}

// All three showings get an entry of their own, but the prompt to rate the app stays out of the
// interstitials seen. The daily count rises by one for the two ads, and each ad kind keeps its own
// step count.
TEST(AdCommands, CountInterstitialsButNotPrompts) {
    MetaGame game;
    game.player->Record().set_prestige_count(2);
    for (const std::int32_t etid :
         {KnownETs::InterstitialAdEtid, KnownETs::HighCpmInterstitialAdEtid, KnownETs::FeatureRateApp})
        game.Send(RecordForcedInterstitialViewedCommand::Create("", etid));
    const schema::Player& record = game.player->Record();
    EXPECT_EQ(record.forced_presentations_size(), 3);
    EXPECT_EQ(record.player_history().forced_interstitials_seen(), 2);
    EXPECT_EQ(record.ads_daily_interstitial_count(), 1);
    EXPECT_EQ(record.ads_last_forced_step_count(), 1201);
    EXPECT_EQ(record.highcpm_ads_last_forced_step_count(), 1201);
}

TEST(AdCommands, PayEachRewardOnceInItsPeriod) {
    MetaGame game;
    const auto climb = [&] { return game.Send(ClaimAdLadderRewardCommand::Create(G::AdLadder)); };
    // The two results are joined, so an error from either claim would show. The rungs pay 1 and
    // then 2 hammers.
    EXPECT_EQ(climb() + climb(), "");
    game.clock.Advance(G::Day);
    // Exactly one day later the old period still holds. One second more starts a new one, which
    // pays the first rung again.
    EXPECT_EQ(climb(), "Tried claim  ad, but we were out of rewards");
    game.clock.Advance(1);
    EXPECT_EQ(climb(), "");
    EXPECT_EQ(game.Held(G::Hammers), 1 + 2 + 1);

    game.Send(ClaimW2EPromptReward::Create(false));
    // Right after a call with false, one with true is refused; 600 seconds later it goes through.
    // The three calls together bring one hammer.
    EXPECT_EQ(game.Send(ClaimW2EPromptReward::Create(true)), "Couldn't process ad rewards");
    game.clock.Advance(600);
    EXPECT_EQ(game.Send(ClaimW2EPromptReward::Create(true)), "");
    // The same promotion id is claimed twice, and its 10 hammers arrive once.
    for (int i = 0; i < 2; ++i)
        game.Send(ClaimXPromoRewardCommand::Create(8, MakeResourceGrants(G::Hammers, 10)));
    EXPECT_EQ(game.Held(G::Hammers), 4 + 1 + 10);
}

TEST(AdCommands, PayTheRungThatAVideoWasWatchedForThoughItsDayHasEnded) {
    MetaGame game;
    // Returns all hammers held so far, not what this claim brought, so the expected sums grow from
    // call to call.
    const auto climb = [&](std::optional<DateTime> offeredOn = {}) {
        game.Send(ClaimAdLadderRewardCommand::Create(G::AdLadder, offeredOn));
        return game.Held(G::Hammers);
    };
    EXPECT_EQ(climb(), 1);
    // Taken after the first claim, while the second rung was on offer. Passing it later pays that
    // rung's 2 hammers and leaves the new day's ladder alone.
    const DateTime offeredOn = game.Now();
    game.clock.Advance(G::Day + 1);
    EXPECT_EQ(climb(offeredOn), 1 + 2);
    EXPECT_EQ(climb(), 1 + 2 + 1) << "the new day's first rung is untouched";
}

TEST(ScratchCard, DrawsByChanceAndShowsTheWinnerThreeTimes) {
    struct Case {
        std::vector<float> chances, shares;
        std::size_t cells;
    };
    MetaGame game;
    // Chance left over goes to the prize with chance 0, here 0.2, or to the first prize if there
    // is none, so 0.5 becomes 0.7. Chances above 1 in total are scaled down: 2 and 2 give half
    // each.
    for (const Case& c : std::vector<Case>{{{0.5f, 0.3f, 0}, {0.5f, 0.3f, 0.2f}, 6},
                                           {{0.5f, 0.3f}, {0.7f, 0.3f}, 5},
                                           {{2, 2, 0, 0, 0, 0, 0}, {0.5f, 0.5f, 0, 0, 0, 0, 0}, 9},
                                           {{0}, {1}, 3}}) {
        schema::ScratchCardComponent card;
        for (const float chance : c.chances) card.add_rewards()->set_chance(chance);
        // Wins are counted by address, which works because the draw returns a prize inside this
        // card. The card must not change until the counts are read.
        std::map<const schema::ScratchCardReward*, int> wins;
        for (int i = 0; i < 4000; ++i) ++wins[ChooseWinningPrize(card, *game.player)];
        // Over 4000 draws a share strays by a standard deviation of at most 0.008, so 0.03 leaves
        // room for nearly four of them.
        for (int i = 0; i < card.rewards_size(); ++i)
            EXPECT_NEAR(wins[&card.rewards(i)] / 4000.0, c.shares[i], 0.03);

        const auto cells = GetScratchCardRewardsDisplay(card, card.rewards(0));
        EXPECT_EQ(cells.size(), c.cells);
        // Three equal cells mean a win, so no other prize may fill exactly three. With two prizes,
        // the five cells are three of the winner and two of the other.
        for (const auto* cell : cells)
            EXPECT_EQ(std::ranges::count(cells, cell) == 3, cell == &card.rewards(0));
    }
}

TEST(ProgressiveLtvBar, FillsBySegmentsAndSizesTheNextBarByRevenue) {
    struct Case {
        double dollarsInATurn;
        std::int32_t turns;
    };
    // The second bar wants 40 cents earned, less what is: 13 turns at 2.857 cents, 7 at 5.
    for (const Case& c : {Case{0, 20}, Case{0.02857, 16}, Case{0.05, 12}}) {
        MetaGame game;
        // The first bar has a fixed length of 9 turns. The second has -1 instead, so its length is
        // worked out from revenue, with 10 as the least and 18 when there is no revenue to go by.
        game.content->Add(KnownETs::FeatureRewardedApp, "e_rewarded", R"(feature {} rewarded_app {
            progressive_ltv_bars { reward_usd_pennies: 5 rewarded_offer_id: 1 turns_per_bar_segment: 3 total_turns_in_bar: 9 }
            progressive_ltv_bars { reward_usd_pennies: 15 rewarded_offer_id: 2 turns_per_bar_segment: 4 total_turns_in_bar: -1
                desired_ltv_margin: 0.5 percent_effort_in_bar: 1 accumulated_reward_usd_pennies_for_calculation: -1
                min_turns_for_bar: 10 default_turns_for_bar: 18 } })");
        schema::Player& record = game.player->Record();
        const auto& events = record.rewarded_progressive_queued_events();
        record.set_lifetime_ads_rev_dollars(c.dollarsInATurn);
        TrackAccumulatedLtvPeriod(*game.player);

        for (int turn = 0; turn < 9; ++turn) IncrementProgressiveLtv(*game.player, game.Now());
        // Nine turns in segments of three queue an event at turns 3, 6 and 9, and then the
        // completion. The second event stands at 6 of 9 turns.
        ASSERT_EQ(events.size(), 4);
        EXPECT_FLOAT_EQ(events[1].rewarded_progressive_ltv_incremented().progress_fill_now(), 2 / 3.0f);
        EXPECT_EQ(events[3].rewarded_progressive_ltv_completed().next_reward_usd_pennies(), 15);
        // Lengths are rounded up to whole segments of 4: 13 becomes 16, 7 is first raised to 10
        // and becomes 12, and the default of 18 becomes 20.
        EXPECT_EQ(record.rewarded_progressive_ltv_bar_total_required_turns(), c.turns);

        game.Send(RewardedIncrementProgressiveLtvCommand::Create(true));
        game.Send(AdminCommand::IncrementRewardedProgressiveLtvBar());
        IncrementProgressiveLtv(*game.player, game.Now());
        // Four events were queued before and two are now, so the old ones were dropped on the way
        // and the indexes start afresh.
        ASSERT_EQ(events.size(), 2);
        EXPECT_EQ(events[1].rewarded_progressive_ltv_completed().offer_completed(), 2);
        EXPECT_EQ(record.rewarded_progressive_ltv_bar_index(), 1) << "the last bar repeats";

        game.content->Components(KnownETs::FeatureRewardedApp)
            .mutable_rewarded_app()
            ->mutable_progressive_ltv_bars(1)
            ->clear_turns_per_bar_segment();
        // Without a segment size a further turn queues nothing, and the two events stay as they
        // were.
        IncrementProgressiveLtv(*game.player, game.Now());
        EXPECT_EQ(events.size(), 2);
    }
}
