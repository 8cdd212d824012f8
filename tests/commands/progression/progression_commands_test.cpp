/*
 * Drives achievements, seasons, level rewards and daily bonuses by sending commands to a sample
 * game and comparing the reply or the player's record afterwards. Each test builds its own
 * MetaGame and moves its clock by hand, so its expectations hang on the exact order of its steps.
 * An empty reply means that nothing was refused. Where a local hour matters, a TimeZone object
 * sets it.
 */
#include <gtest/gtest.h>

#include "commands/pipeline/command_result.h"
#include "commands/progression/achievement_commands.h"
#include "commands/progression/reward_commands.h"
#include "commands/progression/season_commands.h"
#include "common/texts/date_text.h"
#include "common/texts/text.h"
#include "player/features/achievement_tiers.h"
#include "player/features/daily_bonus_manager.h"
#include "player/meta_game.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/time_zone.h"
#include "schema/content/requirement.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

// Each round scores the difference up to `before`, then resets to the highest tier goal reached.
// With goals at 2, 5 and 10 the score falls from 4 to 2, stays at 5, and falls from 12 to 10.
TEST(AchievementCommands, ResetToTheGoalReachedAndPayEachTierOnce) {
    MetaGame game;
    const auto score = [&] { return AchievementTiers::GetAchievementState(*game.player, G::Visits).score(); };
    for (const auto& [before, after] : {std::pair(1, 0), {4, 2}, {5, 5}, {12, 10}}) {
        game.Send(ScoreAchievementCommand::Create(G::Visits, before - score()));
        game.Send(ResetAchievementScoreCommand::Create(G::Visits));
        EXPECT_EQ(score(), after);
    }
    EXPECT_EQ(AchievementTiers::GetNextTierGoalScore(*game.player, G::Visits, 2), 5);
    EXPECT_EQ(AchievementTiers::GetNextTierGoalScore(*game.player, G::Visits, 99), 10);

    // The score of 10 has reached all three tiers, but a claim pays one at a time, so a fourth
    // finds index 3 out of bounds.
    const auto claim = ClaimAchievementTierRewardsCommand::Create(G::Visits);
    for (int tier = 0; tier < 3; ++tier) EXPECT_EQ(GetGrants(Execute(game, claim)).size(), 1);
    EXPECT_EQ(game.Send(claim), "Achievement tier index out of bounds, et:e_visits, index:3, count:3");
    EXPECT_EQ(game.Held(G::Ribbons), 3);
    // Both pass without an error, yet neither may leave a state behind.
    EXPECT_EQ(game.Send(ScoreAchievementCommand::Create(404, 1)) +
                  game.Send(ResetAchievementScoreCommand::Create(G::Gift)),
              "");
    EXPECT_EQ(game.player->Record().achievement_states_size(), 1);
}

// The score expires at the end of the following local day. 23:30Z and 00:30Z are both still March
// 6 in New York, while 05:30Z is March 7, and its expiry comes at 04:00Z instead of 05:00Z because
// the clocks go forward on March 8.
TEST(AchievementCommands, ResetAtThePlayersMidnightAlsoAcrossAChangeOfTheClocks) {
    const TimeZone newYork("EST5EDT,M3.2.0,M11.1.0");
    MetaGame game;
    for (const auto& [scored, resetAt] : {std::pair("2026-03-06T23:30:00Z", "2026-03-08T05:00:00Z"),
                                          {"2026-03-07T00:30:00Z", "2026-03-08T05:00:00Z"},
                                          {"2026-03-07T05:30:00Z", "2026-03-09T04:00:00Z"}}) {
        game.clock.SetDate(*ParseDateTime(scored));
        game.Send(ScoreAchievementCommand::Create(G::Streak, 1));
        EXPECT_EQ(ToDateTime(AchievementTiers::GetAchievementState(*game.player, G::Streak).reset_at()),
                  ParseDateTime(resetAt))
            << scored;
    }
}

// Counted from the game's start, the season opens at day 4, is over by day 14 and can be extended
// up to day 16 inclusive. The later steps clear one obstacle at a time, the one that the last
// refusal named, so their order matters.
TEST(SeasonCommands, StartWithinTheSeasonAndExtendOnceAfterIt) {
    MetaGame game;
    const auto start = [&] {
        return game.Send(ActivateSeasonalAchievementCommand::Create(G::Winter, -1, 2026));
    };
    const auto extend = [&] { return game.Send(ExtendSeasonalAchievementCommand::Create(G::Winter)); };
    game.Send(ScoreAchievementCommand::Create(G::Winter, 9));
    game.clock.Advance(4 * G::Day - 1);
    EXPECT_EQ(start(), "current time not in date range for seasonal achievement");
    EXPECT_EQ(extend(), "no active seasonal achievement or mismatched seasonal etid");
    game.clock.Advance(1);
    EXPECT_EQ(start(), "");
    EXPECT_EQ(start(), "already has active seasonal achievement");
    EXPECT_EQ(extend(), "active seasonal achievement not ended yet, cannot extend");

    game.clock.Advance(10 * G::Day);
    EXPECT_EQ(start(), "current time not in date range for seasonal achievement");
    EXPECT_EQ(extend(), "no achievement state for seasonal achievement") << "the earlier score is gone";
    game.Send(CreateAchievementStateCommand::Create(G::Winter));
    EXPECT_EQ(extend(), "seasonal achievement has no progress made");
    game.Send(ScoreAchievementCommand::Create(G::Winter, 1));
    game.Hold(G::Coins, 59);
    EXPECT_EQ(extend(), "player cannot afford last chance coin cost");
    game.Hold(G::Coins, 60);
    // The last second of the allowance still counts. One second later the refusal names the
    // allowance and no longer the earlier extension, so the time is checked first.
    game.clock.Advance(2 * G::Day);
    EXPECT_EQ(extend(), "");
    EXPECT_EQ(game.Held(G::Coins), 0);
    EXPECT_EQ(extend(), "already extended seasonal achievement");
    game.clock.Advance(1);
    EXPECT_EQ(extend(), "cannot extend acheievement past allowance end time");
}

// The rewards of the first acknowledgement lift the player to level 3 at once. That level's
// rewards must still wait for a second acknowledgement, and the 27 gems are the sum of both.
TEST(AcknowledgeLevelUp, KeepsTheRewardsOfALevelThatItsOwnRewardsReach) {
    MetaGame game;
    const auto acknowledge = AcknowledgeLevelUpCommand::Create(KnownETs::FeaturePlayerLevel);
    EXPECT_EQ(game.Send(acknowledge), "no level state for etid 85357");
    game.Hold(G::Experience, 10);
    EXPECT_EQ(game.Send(acknowledge), "");
    EXPECT_EQ(game.player->PlayerLevel(), 3);
    EXPECT_EQ(game.Send(acknowledge), "");
    EXPECT_NE(game.Send(acknowledge), "");
    EXPECT_EQ(game.Held(G::Gems), 27);
}

// The game starts at midnight UTC, 19:00 in EST5, so 13 hours lead to 8 o'clock local time, when
// cards are dealt anew.
TEST(DailyBonus, DealsTwoDifferentCardsOnceADayAtTheLocalHour) {
    MetaGame game;
    const TimeZone zone("EST5");
    const auto update = [&] { game.Send(UpdateDailyBonusStateCommand::Create(G::Cards)); };
    const auto pick = [&] {
        return GetGrants(Execute(game, ClaimDailyBonusCommand::Create(G::Cards, nullptr, 3)));
    };
    const auto cardsLeft = [&] {
        return DailyBonusManager::GetNumClaimableRewards(*game.player, G::Cards, game.Now());
    };
    schema::Requirement isReady;
    isReady.set_requirement_type(schema::DailyBonusUnlockedAndReadyRequirement);
    isReady.set_check_subject_id(G::Cards);
    EXPECT_EQ(game.player->GetCurrentRequirementsValue(isReady, game.Now()), 1);
    EXPECT_TRUE(pick().empty());

    update();
    EXPECT_EQ(DailyBonusManager::GetState(*game.player, G::Cards)->random_cards().missed_cards_size(), 3);
    const GrantList first = pick();
    // An update on the same day must neither deal anew nor bring back the card already taken.
    update();
    const GrantList second = pick();
    ASSERT_EQ(first.size() + second.size(), 2);
    EXPECT_NE(first[0].grant_subject_id(), second[0].grant_subject_id());
    EXPECT_TRUE(pick().empty());
    EXPECT_EQ(DailyBonusManager::GetState(*game.player, G::Cards)->streak(), 2);
    EXPECT_EQ(game.player->GetCurrentRequirementsValue(isReady, game.Now()), 0);

    game.clock.Advance(13 * G::Hour - 1);
    update();
    EXPECT_EQ(cardsLeft(), 0);
    EXPECT_EQ(DailyBonusManager::TimeUntilClaimable(*game.player, G::Cards, game.Now()), FromSeconds(1));
    game.clock.Advance(1);
    update();
    EXPECT_EQ(cardsLeft(), 2);
}

TEST(DailyBonus, DealsNoCardsForAnotherTimeZoneAndSomeAfterAWrongDate) {
    MetaGame game;
    TimeZone zone("JST-9");
    game.clock.Advance(G::Hour);  // 10 o'clock
    const auto isDue = [&] {
        return DailyBonusManager::DailyBonusUpdateRequired(*game.player, G::Cards, game.Now());
    };
    const auto deal = [&] {
        game.Send(UpdateDailyBonusStateCommand::Create(G::Cards));
        game.Send(ClaimDailyBonusCommand::Create(G::Cards, nullptr, 3));
    };
    deal();
    // Moving west sets the local time back before 8 o'clock, but today's cards are dealt already,
    // so the next come at 8 tomorrow, in 25 hours and not in one.
    zone.MoveTo("BDT-6");  // 7 o'clock
    EXPECT_EQ(DailyBonusManager::TimeUntilClaimable(*game.player, G::Cards, game.Now()),
              FromSeconds(25 * G::Hour));
    // Each round adds an hour and moves one zone west, so it stays 10 o'clock on the same local
    // day and nothing falls due.
    for (const char* westward : {"CST-8", "ICT-7", "BDT-6", "PKT-5"}) {
        game.clock.Advance(G::Hour);
        zone.MoveTo(westward);
        EXPECT_FALSE(isDue()) << westward;
    }
    zone.MoveTo("JST-9");
    game.clock.Advance(19 * G::Hour);
    EXPECT_TRUE(isDue());

    // Deals with the clock 30 days ahead, then puts it back. A last deal in the future has to
    // count as due, or the player would wait a month.
    game.clock.Advance(30 * G::Day);
    deal();
    game.clock.SetDate(game.Now() - FromSeconds(30 * G::Day));
    EXPECT_TRUE(isDue());
}

// A table without rolls yields no cards, and such an empty deal must not use up the day. Once the
// copy taken beforehand is restored, the same day deals, and a further update changes nothing.
TEST(DailyBonus, DealsAgainOnceItsTableHoldsCards) {
    MetaGame game;
    const auto deal = [&] { game.Send(UpdateDailyBonusStateCommand::Create(G::Cards)); };
    const schema::ComponentSet mended = game.content->Components(G::CardLoot);
    game.content->Components(G::CardLoot).mutable_loot_table()->clear_rolls();
    deal();
    EXPECT_FALSE(ClaimDailyBonusCommand::CanClaim(*game.player, G::Cards, 0));

    game.content->Components(G::CardLoot) = mended;
    game.Reload();
    deal();
    EXPECT_TRUE(ClaimDailyBonusCommand::CanClaim(*game.player, G::Cards, 0)) << "on the same day";
    const std::string dealt = DailyBonusManager::GetState(*game.player, G::Cards)->SerializeAsString();
    deal();
    EXPECT_EQ(DailyBonusManager::GetState(*game.player, G::Cards)->SerializeAsString(), dealt);
}

// Rung 0 comes before rung 1, and neither pays twice. Index 2 is refused, since the third of the
// three rewards counted is the free one with its own index.
TEST(DailyBonus, LetsTheLadderBeClimbedInOrderOnly) {
    MetaGame game;
    const auto claim = [&](std::int32_t index) {
        return game.Send(ClaimDailyBonusCommand::Create(G::VideoLadder, nullptr, index)).empty();
    };
    const auto rewardsAfter = [&](double seconds) {
        game.clock.Advance(seconds);
        game.Send(UpdateDailyBonusStateCommand::Create(G::VideoLadder));
        return DailyBonusManager::GetNumClaimableRewards(*game.player, G::VideoLadder, game.Now());
    };
    EXPECT_EQ(rewardsAfter(0), 3);
    EXPECT_FALSE(claim(1));
    EXPECT_TRUE(claim(0));
    EXPECT_FALSE(claim(0));
    EXPECT_TRUE(claim(1));
    EXPECT_FALSE(claim(2));
    EXPECT_TRUE(claim(DailyBonusManager::FreeRewardIndex));
    EXPECT_FALSE(
        ClaimDailyBonusCommand::CanClaim(*game.player, G::VideoLadder, DailyBonusManager::FreeRewardIndex));
    EXPECT_EQ(game.Held(G::Hammers), 6);
    // At exactly 24 hours the old deal still holds, and a second later all three rewards are back.
    EXPECT_EQ(rewardsAfter(20 * G::Hour), 1);
    EXPECT_EQ(rewardsAfter(4 * G::Hour), 1);
    EXPECT_EQ(rewardsAfter(1), 3);
}

// With no counter set the first variant's 10 seconds apply; with a and b set it is b's 20. The
// policy made beforehand follows, so it reads the player's counters when asked. At exactly 20
// seconds the claim still belongs to the old period.
TEST(DailyBonus, CoolsDownByTheLastVariantThatIsUnlocked) {
    MetaGame game;
    const auto variant = [](std::int32_t seconds, const char* counter) {
        return Text(" variants { reward_frequency_seconds: ", seconds, " requirements { unlock ",
                    Needs(counter), " } }");
    };
    game.content->Add(1, "e_bonus",
                      "daily_bonus { rv_ladder {} experimental_cooldown {" + variant(10, "a") +
                          variant(20, "b") + variant(30, "c") + " } }");
    const DateTime dealt = game.Now();
    game.Send(UpdateDailyBonusStateCommand::Create(1));
    const DailyBonusClaimPolicy policy = DailyBonusManager::GetClaimPolicy(*game.player, 1);
    EXPECT_EQ(policy.SecondsBetweenClaims(), 10);
    game.player->SetCounter("a", 1);
    game.player->SetCounter("b", 1);
    EXPECT_EQ(policy.NextClaimDate(dealt), dealt + FromSeconds(20));
    EXPECT_EQ(policy.TodaysClaimDate(dealt + FromSeconds(20)), dealt);
    EXPECT_EQ(policy.TodaysClaimDate(dealt + FromSeconds(21)), dealt + FromSeconds(21));
}

// All four times are 8:05 in Berlin. The clocks go back on October 25 and forward on March 28, so
// the mornings of each pair lie 25 and 23 hours apart, and a fixed wait of 24 hours would miss the
// last.
TEST(DailyBonus, IsDealtOnceADayAlsoWhenTheClocksChange) {
    const TimeZone berlin("CET-1CEST,M3.5.0,M10.5.0/3");
    MetaGame game;
    for (const char* morning :
         {"2026-10-24T06:05:00Z", "2026-10-25T07:05:00Z", "2027-03-27T07:05:00Z", "2027-03-28T06:05:00Z"}) {
        game.clock.SetDate(*ParseDateTime(morning));
        EXPECT_TRUE(DailyBonusManager::DailyBonusUpdateRequired(*game.player, G::Cards, game.Now()))
            << morning;
        game.Send(UpdateDailyBonusStateCommand::Create(G::Cards));
        game.Send(ClaimDailyBonusCommand::Create(G::Cards, nullptr, 0));
        EXPECT_FALSE(DailyBonusManager::DailyBonusUpdateRequired(*game.player, G::Cards, game.Now()))
            << morning;
    }
}
