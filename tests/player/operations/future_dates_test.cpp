/*
 * Checks what a start does with dates that a wrong clock left in a save. The tests act at one
 * time, move the clock or edit the record, and then reload, which fits the dates to the clock.
 * Commands sent after a reload need Seat first, so that they reach the reloaded player.
 */
#include <gtest/gtest.h>

#include "commands/ads/ad_reward_commands.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/battle/booster_commands.h"
#include "commands/economy/offer_commands.h"
#include "commands/economy/resource_commands.h"
#include "commands/progression/achievement_commands.h"
#include "commands/progression/reward_commands.h"
#include "commands/session/session_commands.h"
#include "player/features/ad_tuning.h"
#include "player/features/daily_bonus_manager.h"
#include "player/features/limited_time_offers.h"
#include "player/meta_game.h"
#include "player/record_values.h"
#include "player/rules/chest_cooldown_utils.h"
#include "runtime/clock/time_utils.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

// Things are claimed, spent and started under a clock that is two days or ten years ahead. Back at
// the true time, the dates this left must not keep the player waiting.
TEST(FutureDates, OneStartWithAClockThatRanAheadHoldsNothingBack) {
    for (const double ahead : {2 * G::Day, 3650 * G::Day}) {
        MetaGame game;
        const DateTime now = game.Now();
        game.clock.SetDate(now + FromSeconds(ahead));
        for (const std::int32_t bonus : {G::Cards, G::VideoLadder}) {
            game.Send(UpdateDailyBonusStateCommand::Create(bonus));
            game.Send(ClaimDailyBonusCommand::Create(bonus, nullptr, -1));
        }
        game.Send(LogDAUCommand::Create(DateTimeExtensions::DayIndex(game.Now())));
        game.Send(GrantResourceCommand::Create(G::Energy, -5, "battle"));
        game.Send(StartLTOCommand::Create(G::Offer));
        game.Send(RecordForcedInterstitialViewedCommand::Create("", KnownETs::InterstitialAdEtid));
        ChestCooldownUtils::OnConsumeAdChest(*game.player);
        // Even ten years and a day after the start of 2026 this is 2082672000, below the signed
        // 32-bit limit of 2147483647.
        const std::int64_t refresh = (now + FromSeconds(ahead + G::Day)).UnixSeconds();
        game.Send(ActivateAchievementGroupCommand::Create(G::Goals, G::FirstGoal, Saturate(refresh)));

        // The clock goes back before the reload, which measures the saved dates against it.
        game.clock.SetDate(now);
        game.Reload();
        game.Seat();
        const Player& player = *game.player;
        const schema::Player& record = player.Record();
        EXPECT_TRUE(LogDAUCommand::IsNewDay(player));
        EXPECT_TRUE(DailyBonusManager::DailyBonusUpdateRequired(player, G::Cards, now));
        EXPECT_TRUE(DailyBonusManager::HasClaimableFreeReward(player, G::VideoLadder, now));
        EXPECT_TRUE(CanOffer(*player.GetEntityTemplateById(G::Offer), player, now));
        EXPECT_FALSE(
            record.forced_presentations().at(KnownETs::InterstitialAdEtid).has_last_forced_interstitial());
        EXPECT_LE(ChestCooldownUtils::GetAdChestCooldownTime(player), TimeSpan());

        // The first call counts from the true time, so an hour and a second later the second one
        // brings exactly 1 energy. A date left in the future would bring none.
        game.Send(RegenerateResourcesCommand::Create({G::Energy}));
        game.clock.Advance(G::Hour + 1);
        game.Send(RegenerateResourcesCommand::Create({G::Energy}));
        EXPECT_EQ(game.Held(G::Energy), 1);
    }
}

// Three stacks make 1800 seconds. Turning the clock back by 150 makes them 1950, which the reload
// cuts to 1800; with stacks of 60 seconds only 180 may stay.
TEST(FutureDates, ShortenABoosterToWhatIsAllowed) {
    MetaGame game;
    const auto secondsLeft = [&] {
        return ToSeconds(game.player->GetBoosterRemainingDuration(schema::BoosterCoins));
    };
    for (int tonics = 0; tonics < 3; ++tonics)
        game.Send(ActivateBoosterCommand::Create(schema::BoosterCoins));
    game.clock.Advance(-150);
    game.Reload();
    game.Seat();
    EXPECT_EQ(secondsLeft(), 3 * 600);
    game.content->Components(KnownETs::GeneralConfigEtid)
        .mutable_general_config()
        ->set_coin_boost_duration(60);
    game.Reload();
    game.Seat();
    EXPECT_EQ(secondsLeft(), 3 * 60);
}

// By the clock of the first start the booster has 1800 + 32400 seconds left, far above its limit.
// Cutting it there would have it end long before the true time, so both dates must come through
// unchanged.
TEST(FutureDates, KeepABoosterAndAGoalThroughOneStartWithAClockNineHoursBehind) {
    MetaGame game;
    const DateTime now = game.Now();
    for (int tonics = 0; tonics < 3; ++tonics)
        game.Send(ActivateBoosterCommand::Create(schema::BoosterCoins));
    const std::int64_t refresh = (now + FromSeconds(7 * G::Day)).UnixSeconds();
    game.Send(ActivateAchievementGroupCommand::Create(G::Goals, G::FirstGoal, Saturate(refresh)));
    *game.player->Record().mutable_last_save_date() = ToTimestamp(now);
    for (const double behind : {9 * G::Hour, 0.0}) {
        game.clock.SetDate(now - FromSeconds(behind));
        game.Reload();
        game.Seat();
    }
    EXPECT_EQ(ToSeconds(game.player->GetBoosterRemainingDuration(schema::BoosterCoins)), 3 * 600);
    EXPECT_EQ(game.player->Record().achievement_group_states().at(G::Goals).refresh_timestamp().seconds(),
              refresh);
}

// A clock ten years behind makes the true install date look like a future one, yet it stays. A
// date that is itself ten years ahead is replaced by the time of the start.
TEST(FutureDates, KeepTheInstallDateWhileTheClockRunsBehind) {
    MetaGame game;
    const DateTime now = game.Now();
    const auto installed = [&] { return ToDateTime(game.player->Record().install_date()); };
    game.player->BeginSession();
    game.clock.SetDate(now - FromSeconds(3650 * G::Day));
    game.Reload();
    EXPECT_EQ(installed(), now);

    *game.player->Record().mutable_install_date() = ToTimestamp(now + FromSeconds(3650 * G::Day));
    game.clock.SetDate(now + FromSeconds(G::Day));
    game.Reload();
    EXPECT_EQ(installed(), game.Now());
}
