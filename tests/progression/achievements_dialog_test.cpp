/*
 * Plays through the achievements dialog as a villager would, by taps, and checks the rows on the
 * screen against the templates and the gems in the record. A test brings a player to some wave,
 * enters the village and opens the list; days pass either between sessions or while the game runs.
 * The list holds lasting achievements and timed goals, the latter being errands and seasons.
 * Expected sums are worked out before a claim, as claiming changes both sides.
 */
#include "commands/progression/achievement_commands.h"
#include "player/features/achievement_tiers.h"
#include "player/record_values.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/villager_test.h"
#include "prompts/village_greeting.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "services/discovery/motd_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

struct AchievementsDialogTest : VillagerTest {
    void OpenList() {
        WaitFor("achievementsButton");
        Tap("achievementsButton");
        Step();
    }
    void Claim(std::string_view list, std::string_view name) {
        Tap("claimButton", RowWith(list, name));
        Step();
    }
    // Tiers count from zero, so tier 1 is the second one. Only the first goal of a tier is looked
    // at.
    const schema::AchievementTierGoal& GoalOf(std::string_view achievement, int tier = 0) {
        const auto* et = ActivePlayer().GetEntityTemplateByNameThisIsExpensive(achievement);
        return et->components().achievement().tiers(tier).goals(0);
    }
    // Climbs from the list to the dialog around it, which carries the property. The list has to be
    // open, or there is nothing to climb from.
    bool IsBusy() const {
        QQuickItem* item = Find("achievements");
        while (!qobject_cast<BaseDialog*>(item)) item = item->parentItem();
        return item->property("isBusy").toBool();
    }
};

TEST_F(AchievementsDialogTest, TheNextDayCompletesOneWhichIsAnnouncedCountedAndPaidOnce) {
    GivenWave(36);
    EnterVillage();
    OpenList();
    EXPECT_EQ(TopDialog(), "AchievementsTutorialDialog");
    Picture("AchievementsTutorial");
    Tap("okButton");
    Step();
    Claim("achievements", "Housewarming");
    EXPECT_EQ(Read("progress", RowWith("achievements", "Good Neighbour")), "1/2");

    ComeBackAfter(24h);
    // Lets the greeting speak, with an empty message of the day that counts as seen, so that the
    // achievement's notice is what comes up. The switch is static and is set back further down.
    VillageGreeting::IsSilent = false;
    ServiceLocator::MOTDs->Init("");
    ServiceLocator::MOTDs->HasUnseenMOTD = false;
    Step(1);
    EnterVillage();
    WaitUntil([&] { return Shows("Good Neighbour"); });
    EXPECT_EQ(TopDialog(), "AchievementsNotificationDialog");
    Picture("AchievementBanner");
    Tap("anywhere");
    EXPECT_EQ(TopDialog(), "");
    // Read before the list opens, but checked only afterwards, when the list shows whether the
    // errand can be claimed too: then 2 is right, otherwise 1.
    const int badge = Find("achievementsButton")->property("badge").toInt();

    OpenList();
    Picture("Achievements");
    EXPECT_TRUE(Shows("Good Neighbour", Row("achievements", 0))) << "what can be claimed comes first";
    EXPECT_TRUE(IsOnScreen("completeMark", Row("achievements", CountRows("achievements") - 1)));
    EXPECT_EQ(Read("progress", RowWith("timedGoals", "The Long Night")),
              Text("2/", GoalOf("e_season_winter").score()));
    EXPECT_EQ(badge, 1 + IsOnScreen("claimButton", Row("timedGoals", 0))) << "an errand may be done as well";
    const int gems = Gems() + GemsIn(GoalOf("e_good_neighbour").rewards());
    Claim("achievements", "Good Neighbour");
    EXPECT_EQ(Gems(), gems);
    // The gems are in the record already while the dialog is still busy, so the payment doesn't
    // wait for the animation.
    EXPECT_TRUE(IsBusy()) << "until the rewards have flown";

    Restart();
    Step(1);
    // The same sum after a restart shows that the reward was saved and isn't paid a second time.
    EXPECT_EQ(Gems(), gems);
    VillageGreeting::IsSilent = true;
    EnterVillage();
    OpenList();
    // The count of 2 carries over into the second tier and is now measured against that tier's
    // goal.
    EXPECT_EQ(Read("progress", RowWith("achievements", "Good Neighbour")),
              Text("2/", GoalOf("e_good_neighbour", 1).score()));
}

TEST_F(AchievementsDialogTest, ASeasonsPrizeWaitsForItsWinner) {
    GivenWave(36);
    // Asked for now, since a hundred days later another season is active. The command brings the
    // score right up to the goal, so the prize is won but not claimed when the time passes.
    const std::int32_t season = ServiceLocator::SeasonalAchievements->GetActiveSeasonalAchievement()->etid;
    PlayerCommand::Enqueue(ScoreAchievementCommand::Create(season, GoalOf("e_season_winter").score()));
    AllowError("session token");  // it has expired
    ComeBackAfter(100 * 24h);
    EnterVillage();
    OpenList();
    Tap("okButton");
    Step();
    EXPECT_EQ(CountRows("timedGoals"), 3) << "an errand, the season and the one before";
    Picture("AchievementsOfAPastSeason");
    const int gems = Gems() + GemsIn(GoalOf("e_season_winter").rewards());
    Claim("timedGoals", "The Long Night");
    EXPECT_EQ(Gems(), gems);
    EXPECT_FALSE(IsEnabled("claimButton", RowWith("achievements", "Good Neighbour"))) << "until it has flown";
    // A past season stays in the list only for its prize: once that is claimed, three rows become
    // two.
    WaitUntil([&] { return CountRows("timedGoals") == 2; });
}

TEST_F(AchievementsDialogTest, TheDaysVisitWaitsForTheHallAndMidnightForNoRestart) {
    GivenWave(10);
    Restart();
    Step(1);
    // The waves are gained after the restart, within the running session, and Housewarming must be
    // claimable without another one.
    ActivePlayer().ProgressWaves(16);
    EnterVillage();
    OpenList();
    Tap("okButton");
    Step();
    EXPECT_TRUE(IsOnScreen("claimButton", RowWith("achievements", "Housewarming")));
    PressBack();

    for (int day = 2; day <= 4; ++day) {
        // Time moves on while the game runs, so each midnight has to be noticed there: the rows
        // read 2/365, 3/365 and 4/365.
        PassTime(24h);
        Step(1);
        OpenList();
        EXPECT_EQ(Read("progress", RowWith("achievements", "Old as the Oak")), Text(day, "/365"));
        PressBack();
        Step();
    }
}

TEST_F(AchievementsDialogTest, AreIntroducedOnceAndTheirErrandChanges) {
    GivenWave(16);
    VillageGreeting::IsSilent = false;
    Step(1);
    EnterVillage();
    WaitForDialog("AchievementsNewFeatureDialog");
    Picture("AchievementsNewFeature");
    PressBack();
    Step(6);
    EXPECT_EQ(TopDialog(), "") << "the post waits for the next visit";
    VillageGreeting::IsSilent = true;

    // Returns the name of the only timed goal after an absence of the given length.
    const auto readErrand = [&](TimeSpan absence) {
        ComeBackAfter(absence);
        EnterVillage();
        OpenList();
        // The tutorial comes at the first opening only, so its button is tapped just when it is
        // there.
        if (IsOnScreen("okButton")) Tap("okButton"), Step();
        EXPECT_EQ(CountRows("timedGoals"), 1) << "seasons come later";
        return Row("timedGoals", 0)->property("name").toString();
    };
    const QString first = readErrand(1min);
    EXPECT_EQ(ActivePlayer().GetFlag("has_seen_achievements_new_feature"), 1);
    // 97 hours are four days and one hour, long enough for another errand to have taken the place
    // of the first.
    EXPECT_NE(readErrand(97h), first);
}

TEST_F(AchievementsDialogTest, NoErrandBeginsTooLateToBeDone) {
    GivenWave(16);
    // Eight days in a row take in each weekday, so an errand is begun at many distances from the
    // moment it is replaced.
    for (int day = 0; day < 8; ++day) {
        SCOPED_TRACE(day);
        const AchievementGroup& errands = ServiceLocator::Achievements->AchievementGroups().at(0);
        ActivePlayer().Record().clear_achievement_group_states();  // as one who has never had any
        // The record was just emptied, so this waits for the manager to write a new state. State()
        // is asked again each time, as the old one is gone.
        WaitUntil([&] { return errands.State() != nullptr; });
        // Without this the test would pass even if no errand were ever given. On later days none
        // is a valid answer, when too little time is left.
        if (day == 0) EXPECT_NE(errands.ActiveAchievementEtid(), 0);
        if (const std::int32_t etid = errands.ActiveAchievementEtid()) {
            const int visits = AchievementTiers::GetCurrentTierGoal(ActivePlayer(), etid)->score();
            // An errand of 3 visits, for example, needs more than 72 hours before it is replaced.
            EXPECT_GT(ToDateTime(errands.State()->refresh_timestamp()), GameTime::Now() + visits * 24h);
        }
        PassTime(24h);
    }
}

}
