/*
 * Plays 6000 commands chosen by dice against one sample player and holds each to what its own
 * check said beforehand. The steps draw from Economy, Progression and SocialOrAds in turn, which
 * pair a command with its check's answer for the player's present state. An allowed command has to
 * run without an error; a refused one that guards itself is sent all the same and must leave the
 * record untouched. Balances are looked at after each step, and from time to time the player is
 * saved, loaded and replaced. In the end each check met must have said both yes and no.
 */
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>
#include <map>
#include <random>
#include <set>

#include "commands/ads/ad_reward_commands.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/ads/rewarded_play_commands.h"
#include "commands/economy/offer_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/economy/purchase_shop_item_command.h"
#include "commands/economy/resource_commands.h"
#include "commands/progression/achievement_commands.h"
#include "commands/progression/reward_commands.h"
#include "commands/progression/season_commands.h"
#include "commands/progression/task_commands.h"
#include "commands/saves/saved_copy.h"
#include "commands/session/admin_command.h"
#include "commands/session/device_commands.h"
#include "commands/session/session_commands.h"
#include "commands/social/event_reward_commands.h"
#include "commands/social/league_commands.h"
#include "commands/social/match_commands.h"
#include "commands/social/team_commands.h"
#include "common/texts/text.h"
#include "player/features/daily_bonus_manager.h"
#include "player/meta_game.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/time_utils.h"
#include "runtime/configuration/application_version.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/tasks/await.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/services/storage.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;
using google::protobuf::util::MessageDifferencer;

namespace {

constexpr std::int32_t Ranking = 1;  // a season with a leaderboard, after the winter

// Ties a command to the answer its check gave for the state right before sending, so an attempt is
// good for one step only. With the defaults alone, the command has to succeed in whatever state it
// meets. Where `decidesAlone` is set, `isAllowed` stays empty and the reply itself is the answer.
struct Attempt {
    PlayerCommand command;
    std::optional<bool> isAllowed = {};  // none for a command that needs no check
    bool guardsItself = true;            // else only its sender does, who then doesn't send it
    bool decidesAlone = false;           // and has no check that tells beforehand
};

class RandomCommands : public testing::Test {
protected:
    // Gives 0 to count - 1, so the count must be above zero.
    std::int32_t Roll(std::int32_t count) { return static_cast<std::int32_t>(dice_() % count); }

    // Picks from a list whose entries have all been built by then. In the lists of attempts below,
    // this means that each check in the list is asked, whichever entry wins, so a check must not
    // change the player.
    template <class T>
    T OneOf(std::initializer_list<T> choices) {
        return choices.begin()[Roll(std::ssize(choices))];
    }

    Attempt Economy() {
        // Fetched anew at each call, because SaveAndLoad puts another player object into the game.
        const Player& player = *game.player;
        const std::int32_t resource =
            OneOf({G::Gems, G::Coins, G::Planks, G::Energy, G::Experience, G::Gift});
        // Runs from -45 to 54, so that resources are also taken away and zero comes up too.
        const std::int32_t amount = Roll(100) - 45;
        const std::int32_t product = OneOf({G::GemPack, G::Offer, 404});
        const auto& items = game.content->Components(G::Catalog).shop_catalog().contents();
        const schema::ShopItem& item = items[Roll(items.size())];
        // There are only 40 different codes, so the same one comes up again in the course of the
        // run.
        const std::string code = Text(OneOf({"code", "CODE"}), Roll(20));
        // With 14 entries and 2000 turns, each comes up about 143 times. The three commands in the
        // inner OneOf share one entry, which leaves about 48 turns for each.
        return OneOf<Attempt>({
            {.command = GrantResourceCommand::Create(resource, amount, "dice"), .decidesAlone = true},
            {.command = ResourceConversionCommand::Create(resource, amount, "dice", G::Gems),
             .decidesAlone = true},
            {PurchaseShopItemCommand::Create(item, KnownETs::MainShopEtid),
             PurchaseShopItemCommand::CanPurchase(player, item, KnownETs::MainShopEtid)},
            {ApplyTrustedPurchaseCommand::Create(product, Reward()),
             ApplyTrustedPurchaseCommand::CanApply(player, product)},
            {ApplyTrustedPromotionCodeCommand::Create(code, Reward(), false),
             ApplyTrustedPromotionCodeCommand::CanApply(player, code)},
            {StartLTOCommand::Create(product), StartLTOCommand::CanStart(player, product)},
            {MarkLTOCompleteCommand::Create(product), MarkLTOCompleteCommand::CanComplete(player, product)},
            {ClaimNextProgressiveIapRewardsCommand::Create(),
             ClaimNextProgressiveIapRewardsCommand::CanClaim(player)},
            {ActivateTrustedSubscriptionCommand::Create(SampleContent::Subscription, Text(Roll(2)),
                                                        game.Now() + FromSeconds(G::Hour))},
            {StartSessionCommand::Create()},
            {LapseSubscriptionsCommand::Create(game.Now())},
            {RegenerateResourcesCommand::Create({resource})},
            {OfferWallGrantCommand::Create(Reward()[0])},
            {OneOf({FillPiggyBankCommand::Create(Roll(50)), ResetPiggyBankCommand::Create(),
                    ResetPiggyBankReminderCommand::Create()})},
        });
    }

    Attempt Progression() {
        const Player& player = *game.player;
        const std::int32_t achievement = OneOf({G::Streak, G::FirstGoal, G::Winter, G::Winter, 404});
        const std::int32_t year = static_cast<int>(DateTimeExtensions::CalendarDay(game.Now()).year());
        const std::int32_t bonus = OneOf({G::Cards, G::VideoLadder, G::Gift});
        // Runs from -1 to 2 and serves both the ranking season and the daily bonus. For the bonus,
        // only the free reward's index leaves the guarding to the sender.
        const std::int32_t index = Roll(4) - 1;
        const std::int32_t task = OneOf({G::Fence, G::Gate, G::Well, 404});
        const std::int32_t track = KnownETs::FeaturePlayerLevel;
        // A trailing false marks a command that relies on its sender. If its check says no, the
        // test keeps just the answer and sends nothing.
        return OneOf<Attempt>({
            {ScoreAchievementCommand::Create(achievement, Roll(4))},
            {OneOf({ResetAchievementScoreCommand::Create(achievement),
                    AchievementNotificationSeenCommand::Create(achievement),
                    CreateAchievementStateCommand::Create(achievement),
                    ActivateAchievementGroupCommand::Create(G::Goals, G::FirstGoal, 0),
                    ClearAchievementGroupCommand::Create(G::Goals, 0)})},
            {ClaimAchievementTierRewardsCommand::Create(achievement),
             ClaimAchievementTierRewardsCommand::CanClaim(player, achievement), false},
            {ActivateSeasonalAchievementCommand::Create(achievement, -1, year),
             ActivateSeasonalAchievementCommand::CanActivate(player, achievement, -1, year)},
            {.command = ExtendSeasonalAchievementCommand::Create(achievement), .decidesAlone = true},
            {ActivateSeasonalAchievementCommand::Create(Ranking, index, year),
             ActivateSeasonalAchievementCommand::CanActivate(player, Ranking, index, year)},
            {SeasonalLeaderboardCommand::Create(schema::SeasonalLeaderboardCommandType_AutoPop, Ranking),
             SeasonalLeaderboardCommand::HasLeaderboard(player, Ranking)},
            {SeasonalLeaderboardCommand::Create(schema::SeasonalLeaderboardCommandType_Rewarded, Ranking,
                                                Reward()),
             SeasonalLeaderboardCommand::CanReward(player, Ranking), false},
            {UpdateDailyBonusStateCommand::Create(bonus)},
            {ClaimDailyBonusCommand::Create(bonus, nullptr, index),
             ClaimDailyBonusCommand::CanClaim(player, bonus, index),
             index != DailyBonusManager::FreeRewardIndex},
            {AcknowledgeLevelUpCommand::Create(track),
             AcknowledgeLevelUpCommand::CanAcknowledge(player, track)},
            {ClaimSingleTimeRewardCommand::Create(bonus),
             ClaimSingleTimeRewardCommand::CanClaim(player, bonus)},
            {AdminCommand::SetCounter("gift", Roll(2))},
            {ClaimSubscriberRewardsCommand::Create(1), ClaimSubscriberRewardsCommand::CanClaim(player)},
            {CompleteTaskCommand::Create(task, false), CompleteTaskCommand::CanComplete(player, task), false},
            {DecorationWorldCompletedCommand::Create(G::World),
             DecorationWorldCompletedCommand::CanComplete(player, G::World), false},
        });
    }

    Attempt SocialOrAds() {
        Player& player = *game.player;
        // Twenty ids serve for matches, events, leagues and promotions alike, so the same one
        // comes back often enough to meet a match already begun or a reward already claimed.
        const std::int32_t id = Roll(20);
        const std::string match = Text(id);
        const bool isYes = Roll(2);
        const std::int32_t threshold = Roll(4) - 1;
        return OneOf<Attempt>({
            {ActivateLeagueBoosterCommand::Create(isYes),
             ActivateLeagueBoosterCommand::CanActivate(player, isYes)},
            {ClaimLeagueRewardsCommand::Create(id, 1, "", Reward()),
             ClaimLeagueRewardsCommand::CanClaim(player, id)},
            {DepositTableStakesCommand::Create(match, G::Table),
             DepositTableStakesCommand::CanDeposit(player, match, G::Table)},
            {OneOf({InitializeHighStakesMatchCommand::Create(match, G::Table, 20),
                    ConcludeStakesMatchCommand::Create(match, G::Table, isYes, "", id - 5, true),
                    RecordBotMatchCreatedCommand::Create()})},
            {RecordTeamCreatedCommand::Create(), RecordTeamCreatedCommand::CanPay(player)},
            {LogEventRewardClaimedCommand::Create(id, Reward(), threshold),
             LogEventRewardClaimedCommand::CanClaim(player, id, threshold)},
            {MarkMOTDRewardedCommand::Create(id, Reward()), MarkMOTDRewardedCommand::CanClaim(player, id)},
            {ClaimAdLadderRewardCommand::Create(G::AdLadder),
             ClaimAdLadderRewardCommand::CanClaim(player, G::AdLadder)},
            {ClaimW2EPromptReward::Create(true), ClaimW2EPromptReward::CanClaim(player)},
            {OneOf({ClaimW2EPromptReward::Create(false),
                    RecordForcedInterstitialViewedCommand::Create("dice", KnownETs::InterstitialAdEtid),
                    RewardedIncrementProgressiveLtvCommand::Create(isYes),
                    TrackAccumulatedLtvCommand::Create(isYes, 1),
                    RecordRequestClickedCommand::Create(match, "{}", id, "forged"),
                    RecordRequestClaimedCommand::Create(match, "{}", id, "forged")})},
            {ClaimXPromoRewardCommand::Create(id, Reward()), ClaimXPromoRewardCommand::CanClaim(player, id)},
            {OneOf({TeamEventBeginCommand::Create(id), TeamEventCleanupCommand::Create(id),
                    ProfilePictureReportedCommand::Create(id), RecordDeviceTokenCommand::Create(match),
                    SetForeignGameStateCommand::Create({{"a", match}}),
                    SetForeignGameStateKeyCommand::Create(match, "b")})},
            {OneOf({LogAdRevenueCommand::Create("rv", id / 3.0f, isYes), LogHighCPMCommand::Create(isYes),
                    LogIttQualityCommand::Create(isYes), LogRewardedVideoSeenCommand::Create("dice"),
                    RecordXPromoImpressionCommand::Create(id), MarkAdIdRecordedCommand::Create(),
                    ClaimScratchCardCommand::Create(Reward()[0]), RewardedAppInitCommand::Create(),
                    RewardedAppDetailsCommand::Create("a@example.org", match),
                    RewardedAppOfferCelebratedCommand::Create(id),
                    RewardedInitProgressiveLtvCommand::Create()})},
        });
    }

    // Now and then one that runs out again.
    GrantList Reward() {
        // The amount runs from 0 to 29, and a first entry is counted on even for 0, here and by
        // the callers that take Reward()[0]. Coins stay plain; of the other two resources one in
        // four expires after an hour, which makes one reward in six.
        GrantList grants = MakeResourceGrants(OneOf({G::Gems, G::Planks, G::Coins}), Roll(30));
        if (grants[0].grant_subject_id() == G::Coins || Roll(4) > 0) return grants;
        grants[0].set_grant_type(schema::ExpiringResourceGrant);
        grants[0].set_expiring_seconds(3600);
        return grants;
    }

    // Sends the record through the whole path of a save: packed, wrapped, serialized and read
    // back. The comparison comes after Init, so that step may not alter the record either. The
    // game then goes on with the loaded player, which puts the later steps to work on a record
    // that has been through a save.
    void SaveAndLoad() {
        schema::storage::SaveState save;
        save.set_application_version("1.0.000");
        save.set_pay_load(PackPlayer(game.player->Record()));
        SavedCopy copy(save.SerializeAsString(), ApplicationVersion::Parse("1.0.000"));
        // A failed ASSERT leaves just this method, which has to return void for it, and keeps an
        // empty record from being moved into a Player.
        ASSERT_TRUE(copy.record);
        const auto loaded = std::make_shared<Player>(std::move(copy.record));
        loaded->Init(game.content, game.Now());
        EXPECT_TRUE(MessageDifferencer::Equals(loaded->Record(), game.player->Record()));
        game.player = loaded;
        game.Seat();
    }

    MetaGame game;
    LogRecorder log;

private:
    // The fixed seed repeats the same draws on each run, so the step number in a failure message
    // can be reached again.
    std::mt19937 dice_{2026};
};

}

TEST_F(RandomCommands, RunWhenTheirChecksAllowThemAndElseChangeNothing) {
    // A goal out of reach and a low price, so that the season comes to its last chance.
    game.content->Components(G::Winter).mutable_seasonal_achievement()->set_last_chance_coin_cost(5);
    // One score adds at most 3, so even 2000 of them would come to 6000 and stay below this goal.
    game.content->Components(G::Winter).mutable_achievement()->mutable_tiers(1)->mutable_goals(0)->set_score(
        9999);
    // The season lasts two days. The run covers about 21, as 6000 steps take 300 seconds on
    // average, which leaves room for it after the winter.
    game.content->Add(Ranking, "e_ranking",
                      "feature {} achievement {} seasonal_achievement { start_date { month: 1 day: 19 } "
                      "duration_seconds: 172800 event_type: SeasonalAchievementEventType_Leaderboard }");
    std::map<std::string, std::set<bool>> answers;  // of each command's check
    for (int step = 1; step <= 6000; ++step) {
        // The clock moves before the check is asked and not again until the command has run, so
        // both see the same time.
        game.clock.Advance(Roll(600));
        const Attempt attempt = step % 3 == 0 ? Economy() : step % 3 == 1 ? Progression() : SocialOrAds();
        const std::string& name = GetCommandType(attempt.command.Envelope()).messageName;
        // Answers are pooled by command name, so the two ways to start a season share one entry.
        // Commands that must run in whatever state they meet get none.
        if (attempt.isAllowed) answers[name].insert(*attempt.isAllowed);

        if (attempt.decidesAlone) {
            // Has to be a copy, since the record changes under the command. Success may alter it,
            // but a refusal has to leave all as it was.
            const schema::Player before = game.player->Record();
            const bool isDone = game.Send(attempt.command).empty();
            answers[name].insert(isDone);
            ASSERT_TRUE(isDone || MessageDifferencer::Equals(game.player->Record(), before))
                << name << " in step " << step;
        } else if (attempt.isAllowed.value_or(true)) {
            // Covers allowed commands and those without a check alike, as `value_or(true)` turns a
            // missing answer into yes.
            ASSERT_EQ(Await(PlayerCommand::Enqueue(attempt.command))->error_message(), "")
                << name << " in step " << step;
        } else if (attempt.guardsItself) {
            // Sent against its check's answer. What counts is the unchanged record, so the reply
            // is not looked at.
            const schema::Player before = game.player->Record();
            game.Send(attempt.command);
            ASSERT_TRUE(MessageDifferencer::Equals(game.player->Record(), before))
                << name << " in step " << step;
        }
        // No step may overdraw a balance. Coins are asked for separately, because they are kept in
        // wallet_big and not in this map.
        for (const auto& [etid, amount] : game.player->Record().wallet()) ASSERT_GE(amount, 0) << etid;
        ASSERT_GE(game.Held(G::Coins), 0);
        if (step % 200 == 0) SaveAndLoad();
    }
    // A check that gave one answer only was tried from one side only, and the run would show
    // nothing about the other. If the set holds just true, the message says that it was never
    // refused.
    for (const auto& [name, heard] : answers)
        EXPECT_EQ(heard.size(), 2u) << name << " was never " << (*heard.begin() ? "refused" : "allowed");
}
