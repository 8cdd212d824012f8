/*
 * Plays one player through January, opening the game twice on each day played and taking whatever
 * the checks allow. Each opening builds the managers anew and loads the player from the same save
 * folder, so a reward that is forgotten or remembered wrongly between two openings shows up in the
 * sums. OnResourceChanged adds up each gain under its reason while the days run. At the end those
 * sums, and the days on which each feature was open, are compared with values worked out by hand.
 */
#include <QCoroTask>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <map>

#include "commands/ads/ad_reward_commands.h"
#include "commands/economy/offer_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/economy/resource_commands.h"
#include "commands/pipeline/local_simulation_manager.h"
#include "commands/progression/reward_commands.h"
#include "commands/progression/season_commands.h"
#include "commands/session/session_commands.h"
#include "common/texts/text.h"
#include "core/startup/meta_game_managers.h"
#include "player/features/achievement_tiers.h"
#include "player/features/progressive_iap_manager.h"
#include "player/grant_context.h"
#include "player/meta_game.h"
#include "player/player_surroundings.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/decoration/task_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/clock/time_zone.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "shop/offers/piggy_bank_manager.h"
#include "shop/store/fulfilment.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

namespace {

// A player who takes whatever a check allows, with real saves.
class AMonth : public testing::Test, PlayerSurroundings {
protected:
    // Use registers this object to hear of resource changes. The destructor takes it back, since
    // that global registration would otherwise outlive the test.
    AMonth() {
        Environment::Current = std::make_shared<Environment>("version=1.5.0", "prod");
        Use(this);
    }
    ~AMonth() override {
        Use(nullptr);
        Environment::Current = nullptr;
        GameState::LoadComplete = false;
    }

    // The simulation manager comes first because it loads the player that the later steps work on.
    // The visit is logged before the managers start, and only once a day, so the second opening
    // skips it. The final second and update let the managers act on the new state.
    void Open() {
        ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
        ServiceLocator::SimulationManager =
            std::make_shared<LocalSimulationManager>(game.content, folder_.path().toStdString());
        // The global player and the one in game must be the same object, or the checks would read
        // a state that the commands no longer change.
        GameState::Player = game.player =
            Await(ServiceLocator::SimulationManager->Init(7, "1.5.000", nullptr, true)).playerState;
        CreateMetaGameManagers();

        if (LogDAUCommand::IsNewDay(*game.player))
            Send(LogDAUCommand::Create(DateTimeExtensions::DayIndex(GameTime::NowToday())));
        StartMetaGame();
        Send(StartSessionCommand::Create());
        Send(LapseSubscriptionsCommand::Create(game.Now()));
        GameState::LoadComplete = true;
        game.clock.Advance(1);
        UpdateManager::Update();
    }

    void Close() {
        ServiceLocator::SimulationManager->Suspend();
        FilledSlots::EmptyAll();
    }

    // Spends all the energy, so that the refill by the next day can be counted as 5. The spending
    // itself is a negative change and doesn't enter the sums.
    void DoTheDaysWork() {
        Send(GrantResourceCommand::Create(G::Energy, -game.Held(G::Energy), "battle"));
        Send(ResourceConversionCommand::Create(G::Planks, 2, "garden", G::Gems));
        ServiceLocator::PiggyBank->Fill(10);
        ServiceLocator::Achievements->TryScore(schema::CompleteMatch, std::nullopt, 1);
    }

    // Asks each feature whether something can be claimed and claims until it says no. The second
    // opening of a day runs the same code, so a check that wrongly allows a reward again raises
    // the sums.
    void TakeEverything() {
        const Player& player = *game.player;
        for (const std::int32_t etid : ServiceLocator::Achievements->GetAllActiveAchievements())
            while (ServiceLocator::Achievements->IsAchievementTierClaimable(etid))
                ASSERT_TRUE(Await(ServiceLocator::Achievements->ClaimAchievementTierRewards(etid)));
        if (ServiceLocator::SeasonalAchievements->ShouldShowExtendDialog())
            Send(ExtendSeasonalAchievementCommand::Create(G::Winter));

        for (const std::int32_t bonus : {G::Cards, G::VideoLadder}) {
            Send(UpdateDailyBonusStateCommand::Create(bonus));
            // Tries each index and leaves it to CanClaim to say which of them the bonus accepts.
            for (const std::int32_t index : {-1, 0, 1, 2})
                if (ClaimDailyBonusCommand::CanClaim(player, bonus, index))
                    Send(ClaimDailyBonusCommand::Create(bonus, nullptr, index));
        }
        // Send is part of the condition, so a failed command ends the loop. Otherwise CanClaim
        // would stay true and the loop would never stop.
        while (ClaimAdLadderRewardCommand::CanClaim(player, G::AdLadder) &&
               Send(ClaimAdLadderRewardCommand::Create(G::AdLadder)))
            continue;
        if (ClaimSubscriberRewardsCommand::CanClaim(player)) Send(ClaimSubscriberRewardsCommand::Create(1));

        // A step with a product id is bought and one without is a free reward. The assertion
        // leaves the function if a step fails, because the same step would be next forever.
        while (const auto* step = ProgressiveIapManager::GetNextItem(player)) {
            ASSERT_TRUE(Send(step->iap_etid() ? ApplyTrustedPurchaseCommand::Create(step->iap_etid())
                                              : ClaimNextProgressiveIapRewardsCommand::Create()));
        }
        if (ServiceLocator::PiggyBank->IsFull())
            Fulfilment::GrantPurchase({PiggyBank::GetComponent(*game.player)->iap_etid(), "piggy_bank"}, {});

        // The world is asked for first, so that each last task is followed by the game's end.
        ServiceLocator::Task->CompleteWorld(G::World);
        for (const std::int32_t task : ServiceLocator::Task->GetActiveTasksInGroup("garden"))
            if (ServiceLocator::Task->CanTaskBeCompleted(task))
                ServiceLocator::Task->CompleteTask(task, false);
        while (AcknowledgeLevelUpCommand::CanAcknowledge(player, KnownETs::FeaturePlayerLevel) &&
               Send(AcknowledgeLevelUpCommand::Create(KnownETs::FeaturePlayerLevel)))
            continue;
    }

    // Reports an error to the test and also returns the outcome, on which the claiming loops rely
    // to stop.
    static bool Send(const PlayerCommand& command) {
        const PlayerCommandResult result = Await(PlayerCommand::Enqueue(command));
        EXPECT_EQ(result->error_message(), "");
        return result->successful();
    }

    MetaGame game;
    std::map<std::string, std::int32_t> paid;  // units by reason

private:
    // Counts gains only, and leaves out those that merely bring a level into line.
    void OnResourceChanged(std::int32_t, const BigDouble&, const BigDouble& change,
                           const GrantContext& context, bool) override {
        if (change > 0 && context.type != GrantContextType::LevelSyncing)
            paid[context.GetStatString()] += Saturate(change);
    }

    LogRecorder log_;
    // Holds the saves from one opening to the next; Qt deletes the folder together with the
    // fixture.
    QTemporaryDir folder_;
};

}

TEST_F(AMonth, PaysEachRewardOnce) {
    TimeZone zone("UTC0");
    const DateTime newYear = game.Now();
    std::vector<std::int32_t> goals;
    std::string seasonDays, offerDays, subscriberDays;
    for (int day = 1; day <= 31; ++day) {
        SCOPED_TRACE(Text(day, " January"));
        // Missing the 3rd breaks the streak, which the check on the 4th relies on.
        if (day == 3 || (day >= 20 && day <= 22)) continue;  // which leaves 27
        if (day == 12) zone.MoveTo("JST-9");
        if (day == 26) zone.MoveTo("EST5");
        // Visits lie a day and a minute apart, so a wait of 24 hours is over by the next one. Noon
        // in UTC is 21:00 in Japan and 07:00 at EST5, so the moves between zones never change the
        // date of a visit.
        game.clock.SetDate(newYear +
                           FromSeconds((day - 0.5) * G::Day + day * 60));  // a little later each noon

        Open();
        EXPECT_EQ(game.Held(G::Energy), 5);
        // Seven days from shortly after 12:02 on the 2nd end shortly after 12:02 on the 9th. The
        // visit on the 9th is at 12:09, so the 8th is the last day with the subscription.
        if (day == 2)
            Send(ActivateTrustedSubscriptionCommand::Create(SampleContent::Subscription, "week",
                                                            game.Now() + FromSeconds(7 * G::Day)));
        if (day == 4)
            EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Streak).score(), 1)
                << "the streak was broken";
        if (ServiceLocator::SeasonalAchievements->IsUnlocked()) seasonDays += Text(day, " ");
        if (ProgressiveIapManager::IsActive(*game.player)) offerDays += Text(day, " ");
        if (game.player->IsSubscriptionActive()) subscriberDays += Text(day, " ");
        for (const std::int32_t goal : ServiceLocator::Achievements->GetActiveGroupAchievements())
            goals.push_back(goal);
        DoTheDaysWork();
        TakeEverything();
        Close();

        // Ten minutes are too short for energy or a new day, so this opening mostly proves that
        // nothing is paid twice.
        game.clock.Advance(600);
        Open();
        TakeEverything();
        Close();
    }

    // The season is over when the 15th is noted, and the extension is taken later in that visit.
    // It runs until shortly after 12:15 on the 17th, so the 16th is in the list and the visit at
    // 12:17 on the 17th is not.
    EXPECT_EQ(seasonDays, "5 6 7 8 9 10 11 12 13 14 16 ");
    // These are the Saturdays and Sundays that were played. They belong to five weekends, which
    // gives the factor 5 for the offer's rewards below.
    EXPECT_EQ(offerDays, "4 10 11 17 18 24 25 31 ");
    EXPECT_EQ(subscriberDays, "2 4 5 6 7 8 ");
    // Of the 27 days played, the 7th, 14th and 28th are Wednesdays without a goal, which leaves
    // 24.
    ASSERT_EQ(goals.size(), 24u) << "none on three Wednesdays";
    for (std::size_t i = 2; i < goals.size(); ++i)
        EXPECT_EQ((std::set{goals[i - 2], goals[i - 1], goals[i]}).size(), 3u);
    EXPECT_EQ(game.Held(G::Coins), 40) << "one last chance";
    // Comparing the whole map also catches a payment under a reason that isn't listed. Energy
    // comes 26 times and not 27, because the first day starts with it full.
    EXPECT_EQ(paid, (std::map<std::string, std::int32_t>{
                        {"Achievements", 3 + 2 + 2 + 24},  // visits, streak, season, goals
                        {"AdLadder", 27 * 3},
                        {"DailyBonus", 27 * 2},
                        {"DailyBonusRvLadderFree", 27 * 6},
                        {"Decoration", 30},
                        {"IAP", 5 * 50 + 2 * 100},  // the offer's packs, full banks
                        {"LevelUp", 20 + 7},
                        {"ProgressiveIAP", 5 * 3},
                        {"RegeneratingResource", 26 * 5},
                        {"ResourceConversion", 27 * 2},
                        {"Subscription", 6 * 3},
                        {"Task", 3 * 5},
                    }));
}
