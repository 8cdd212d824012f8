/*
 * Drives the achievement, season, resource, daily bonus and task managers over one MetaGame whose
 * clock moves only when a test moves it. Most tests call Open, which sets the date and then
 * creates, starts and ticks the managers. After that, Send runs player commands to their end and
 * Pass moves the time on and lets the managers notice it. Results are read back from the managers,
 * from the player's record and from the reminders list, where each scheduled notification lands as
 * text.
 */
#include <QCoroTask>
#include <gtest/gtest.h>
#include <set>

#include "commands/economy/resource_commands.h"
#include "commands/progression/achievement_commands.h"
#include "commands/progression/reward_commands.h"
#include "commands/progression/season_commands.h"
#include "commands/session/session_commands.h"
#include "common/texts/date_text.h"
#include "common/texts/text.h"
#include "core/startup/meta_game_managers.h"
#include "platform/notifications/reminder.h"
#include "player/features/achievement_tiers.h"
#include "player/meta_game.h"
#include "player/record_values.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/daily_bonus/daily_bonus_reminders.h"
#include "progression/decoration/task_manager.h"
#include "progression/regenerating_resource_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/clock/time_zone.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "schema/commands/progression_commands.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

namespace {

// LoadComplete is global, so the destructor lowers it again; otherwise the next test would begin
// with the game already marked as loaded.
struct ManagersTest : testing::Test {
    ~ManagersTest() override { GameState::LoadComplete = false; }

    // The managers must exist before the game starts, and the loaded flag is up before the first
    // tick. That tick takes a second, so after Open the clock stands one second past the date,
    // which is why several expected times below end in :01. A test may call Open again to restart
    // the managers over the same player.
    void Open(const char* date = "2026-01-01T00:00:00Z") {
        game.clock.SetDate(*ParseDateTime(date));
        CreateMetaGameManagers();
        StartMetaGame();
        GameState::LoadComplete = true;
        Pass(1);
    }
    // However long the time, there is a single update at its end. A jump of many days therefore
    // reaches the managers as one step, as it does for a player who was away.
    void Pass(double seconds) {
        game.clock.Advance(seconds);
        UpdateManager::Update();
    }
    // Waits for the result, so the next line of a test sees the command's effect. An error fails
    // the test but doesn't stop it.
    static void Send(const PlayerCommand& command) {
        EXPECT_EQ(Await(PlayerCommand::Enqueue(command))->error_message(), "");
    }
    static AchievementsManager& Achievements() { return *ServiceLocator::Achievements; }
    static SeasonalAchievementsManager& Seasonal() { return *ServiceLocator::SeasonalAchievements; }
    // Gives the content itself and not a copy, so a test that reshapes the season does so before
    // Open starts the managers.
    schema::SeasonalAchievementComponent& Winter() {
        return *game.content->Components(G::Winter).mutable_seasonal_achievement();
    }

    MetaGame game;
    LogRecorder log;
    // The rules under test depend on the local day, so each test begins in UTC and moves the zone
    // only where that matters.
    TimeZone zone{"UTC0"};
    std::vector<std::string> reminders;
    // Title and body are joined without a space, as in "restedenergy_full". The lambda holds this
    // fixture's address and appends, so a test that schedules twice must clear the list or count
    // on the earlier entries.
    ScheduleReminder remind = [this](DateTime time, const std::string& body, const std::string& title) {
        reminders.push_back(Text(time, " ", title, body));
    };
};

using AchievementsTest = ManagersTest;
using SeasonsTest = ManagersTest;
using RegenerationTest = ManagersTest;
using TasksTest = ManagersTest;

// Stands in for the event service. The events and the rank stay open to the test, which can change
// them between two questions to the manager.
struct FakeEvents : ISeasonalEvents {
    std::vector<Event> events;
    std::int32_t rank = 0;

    std::vector<Event> GetActiveSeasonalEvent(const schema::SeasonalAchievementComponent&) const override {
        return events;
    }
    QCoro::Task<std::optional<Standing>> GetStanding(std::int64_t) override {
        co_return Standing{rank, {{0, 0}, {1, 10}}};
    }
};

}

TEST_F(AchievementsTest, ScoreByWhatTheReportedValuesMeet) {
    using Values = std::vector<AchievementScoreValue>;
    // Left without its closing brace, so that a case can add a flag such as use_value_as_score
    // before closing it.
    const std::string atLeast3 = "{ type: TurnPoints int_req { value: 3 check_type: GreaterThanOrEqualTo } ";
    const std::string won = "{ type: MatchOutcome string_req { value: ' won' } }";
    const std::string inactive = "{ active_requirements " + Needs("never") + " }";
    // Two of the three TurnPoints values reach 3. This tells the scoring modes apart: the best
    // value adds 7, the pass count adds 2, and a plain pass adds 1.
    const Values points{
        {schema::TurnPoints, 3}, {schema::TurnPoints, 7}, {schema::TurnPoints, 2}, {schema::MatchScore, 50}};
    struct Case {
        std::string requirements;
        AchievementScoreValues values;
        std::int32_t score;  // from 1, which a failure resets
    };
    Open();
    // Reading the scores from a start of 1: 1 + 7 = 8 takes the one value 7 and not the sum 10,
    // and 1 + 50 stops at the goal of 20. Spaces around a string don't matter, so "won " meets '
    // won', but capitals do, so "Won" fails. An inactive requirement can't rescue a failed one
    // beside it; alone it lets an empty list of values pass, but not a missing one.
    for (const Case& c : std::vector<Case>{
             {"", std::nullopt, 2},
             {"all_requirements " + atLeast3 + "use_value_as_score: true }", points, 8},
             {"all_requirements " + atLeast3 + "use_pass_count_as_score: true }", points, 3},
             {"all_requirements { type: MatchScore use_value_as_score: true int_req { value: 50 } }", points,
              20},
             {"all_requirements " + won + " all_requirements " + atLeast3 + "}", points, 0},
             {"any_requirements " + atLeast3 + "} any_requirements " + won, points, 2},
             {"any_requirements " + won, Values{{schema::MatchOutcome, "won "}}, 2},
             {"any_requirements " + won + " any_requirements " + inactive,
              Values{{schema::MatchOutcome, "Won"}}, 0},
             {"any_requirements " + inactive, Values{}, 2},
             {"any_requirements " + inactive, std::nullopt, 0},
             {"all_requirements { type: TurnPoints custom_req {} }", points, 0}}) {
        // Adding under the same id replaces the achievement, so each case has its own rules. The
        // didnt_score block is what makes a failed attempt cost the score.
        game.content->Add(
            G::Visits, "e_turns",
            "achievement { didnt_score {} tiers { goals { score: 20 } } score_action { type: SubmitTurn " +
                c.requirements + " } }");
        // Starting from 1 and not 0 lets a reset be told from an attempt that changed nothing.
        AchievementTiers::GetOrCreateAchievementState(*game.player, G::Visits).set_score(1);
        // The result lists the achievements that gained, so a reset gives an empty list although
        // the state did change.
        EXPECT_EQ(Await(Achievements().TryScore(schema::SubmitTurn, c.values, 1)).size(),
                  c.score > 0 ? 1u : 0u)
            << c.requirements;
        EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Visits).score(), c.score)
            << c.requirements;
    }
}

// Here the managers are created but not started by StartMetaGame, so the test itself supplies the
// two signals they wait for: the remote config and the new day. The config alone activates
// nothing.
TEST_F(AchievementsTest, WaitForTheDayAndTellOfEachTierOnce) {
    CreateMetaGameManagers();
    Achievements().OnRemoteConfigUpdated();
    Pass(1);
    EXPECT_TRUE(Achievements().GetAllActiveAchievements().empty());
    Achievements().SetNewDay(true);
    // The second tick must not count the same day again. With two visits the claim below would
    // succeed.
    Pass(1);
    Pass(1);
    EXPECT_FALSE(Await(Achievements().ClaimAchievementTierRewards(G::Visits))) << "one visit of two";

    // The second visit reaches the first tier. Once its notice is seen it stays away until a later
    // score reaches another tier.
    Send(ScoreAchievementCommand::Create(G::Visits, 1));
    EXPECT_EQ(Achievements().GetAchievementNotifications(), std::vector{G::Visits});
    Achievements().AchievementNotificationSeen(G::Visits);
    EXPECT_TRUE(Achievements().GetAchievementNotifications().empty());
    Send(ScoreAchievementCommand::Create(G::Visits, 3));
    EXPECT_EQ(Achievements().GetAchievementNotifications(), std::vector{G::Visits});
    // Nothing has been claimed, yet the count is 1, because it counts achievements and not their
    // tiers.
    EXPECT_EQ(Achievements().GetNumClaimableAchievements(), 1);
}

// A day is the player's local calendar day, wherever the player is at the time. POSIX zone names
// carry the opposite sign, so JST-9 is nine hours ahead of UTC and PST8 eight hours behind. In
// "evening and noon by turns", the hours 28, 44 and 76 are 20:00 on the 1st, 12:00 on the 2nd and
// 20:00 on the 3rd, which makes three days in a row although the gaps are 16 and 32 hours.
TEST_F(AchievementsTest, CountEachOfThePlayersOwnDaysOnce) {
    struct Visit {
        const char* zone;
        int hour;  // since New Year, in UTC
    };
    struct Case {
        const char* days;
        std::vector<Visit> visits;
        std::int32_t count;
        std::int32_t streak;
    };
    // Summer time begins at the end of the first Saturday in September and ends at the end of the
    // first Saturday in April. In 2026 the 6th of September thus starts at 01:00, and hour 5957 is
    // 02:00 on that day. On the 4th of April the hour from 23:00 comes twice, so hours 2258 and
    // 2259 are both 23:00 on the same day.
    constexpr char Chile[] = "<-04>4<-03>,M9.1.6/24,M4.1.6/24";
    CreateMetaGameManagers();
    for (const Case& c : std::vector<Case>{
             {"each morning", {{"JST-9", 23}, {"JST-9", 47}, {"JST-9", 71}}, 3, 3},
             {"evening and noon by turns", {{"PST8", 28}, {"PST8", 44}, {"PST8", 76}}, 3, 3},
             {"twice on the first", {{"PST8", 17}, {"PST8", 30}, {"PST8", 41}}, 2, 2},
             {"without the third", {{"JST-9", 1}, {"JST-9", 30}, {"JST-9", 73}}, 3, 1},
             {"over the Pacific in the night", {{"JST-9", 11}, {"PST8", 40}, {"PST8", 64}}, 3, 3},
             {"and back before midnight", {{"JST-9", 16}, {"PST8", 17}, {"JST-9", 18}}, 1, 1},
             {"where summer takes away a midnight",
              {{Chile, 5909}, {Chile, 5933}, {Chile, 5957}, {Chile, 5980}},
              4,
              4},
             {"and gives back its last hour", {{Chile, 2258}, {Chile, 2259}, {Chile, 2272}}, 2, 2},
         }) {
        // Both are cleared, since the day of the last visit would otherwise make a later case's
        // first visit look old.
        schema::Player& record = game.player->Record();
        record.clear_achievement_states();
        record.clear_dau_date();
        for (const auto& [timeZone, hour] : c.visits) {
            // The zone moves before the day is asked for, because IsNewDay judges by local time.
            // In "and back before midnight" the player goes from the 2nd in Japan to the 1st in
            // America and back to the 2nd, and only the first of these visits counts.
            zone.MoveTo(timeZone);
            game.clock.SetDate(*ParseDateTime("2026-01-01T00:00:00Z") + FromSeconds(hour * G::Hour));
            if (LogDAUCommand::IsNewDay(*game.player))
                Send(LogDAUCommand::Create(DateTimeExtensions::DayIndex(GameTime::NowToday())));
            StartMetaGame();
            Pass(1);
        }
        EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Visits).score(), c.count) << c.days;
        EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Streak).score(), c.streak) << c.days;
    }
}

// The group's rounds are counted from its start timestamp. Zero is the 1st of January 1970, a
// Thursday, and the group rests on Wednesdays. Open leaves the clock at 23:59:59 on Wednesday the
// 7th, and one more second brings Thursday and a goal.
TEST_F(AchievementsTest, KeepTheGroupsTimetableToTheSecond) {
    auto& goals = *game.content->Components(G::Goals).mutable_achievement_group();
    goals.set_start_timestamp(0);  // a Thursday, too
    Open("2026-01-07T23:59:58Z");
    const AchievementGroup& group = Achievements().AchievementGroups().at(0);
    EXPECT_EQ(group.ActiveAchievementEtid(), 0);
    Pass(1);
    EXPECT_NE(group.ActiveAchievementEtid(), 0);
    EXPECT_EQ(ToDateTime(group.State()->refresh_timestamp()), ParseDateTime("2026-01-09T00:00:01Z"));

    // Now it is Sunday the 11th at midnight UTC. The reminders skip the 14th, a Wednesday, on
    // which there is no new goal to tell of.
    Pass(3 * G::Day);
    zone.MoveTo("EST5");
    Achievements().ScheduleLocalNotifications(remind);
    EXPECT_EQ(reminders,
              (std::vector<std::string>{"01/11/2026 15:00:00 new_goal", "01/12/2026 15:00:00 new_goal",
                                        "01/13/2026 15:00:00 new_goal", "01/15/2026 15:00:00 new_goal"}));
    // An hour of goal and 23 hours of rest still make a round of one day. The list isn't cleared,
    // so a size of 4 means that this call added nothing.
    goals.set_group_duration(3600);
    goals.set_group_cooldown(23 * 3600);
    Achievements().ScheduleLocalNotifications(remind);
    EXPECT_EQ(reminders.size(), 4u) << "the hour lies in every day's cool-down";
}

// The two rounds show both ways to the prize: the player claims it, or the goal is activated again
// and the unclaimed prize is paid at that moment. Either way it is one ribbon, and the goal leaves
// the unclaimed list.
TEST_F(AchievementsTest, KeepADoneGoalsPrizeUntilItIsClaimedOrTheGoalReturns) {
    Open();
    for (const bool isClaimed : {true, false}) {
        const std::int32_t goal = Achievements().GetActiveGroupAchievements().at(0);
        const int ribbons = game.Held(G::Ribbons);
        Send(ScoreAchievementCommand::Create(goal, 1));
        EXPECT_TRUE(Achievements().GetUnclaimedPastGoals().empty()) << "it is still running";
        // Only the clock moves here, without an update, so the group hasn't drawn a new goal yet.
        // Scoring must still find that the old goal's time is over.
        game.clock.Advance(G::Day + 1);
        EXPECT_TRUE(Await(Achievements().TryScore(schema::CompleteMatch, std::nullopt, 1)).empty());
        Pass(1);
        EXPECT_EQ(Achievements().GetUnclaimedPastGoals(), std::vector{goal});
        if (isClaimed) ASSERT_TRUE(Await(Achievements().ClaimAchievementTierRewards(goal)));
        else Send(ActivateAchievementGroupCommand::Create(G::Goals, goal, 0));
        EXPECT_EQ(game.Held(G::Ribbons), ribbons + 1);
        EXPECT_TRUE(Achievements().GetUnclaimedPastGoals().empty());
    }
}

// There are three goals, and each should rest for three rounds, which can't be kept: on the fourth
// day the first goal has rested for only two. The one that rested longest comes back, so the first
// three days repeat in the same order.
TEST_F(AchievementsTest, BringBackTheGoalThatRestedLongestWhereNoneRestedEnough) {
    game.content->Components(G::Goals).mutable_achievement_group()->set_min_repeat_count(3);
    Open();
    std::vector<std::int32_t> drawn;
    // The six days run from Thursday the 1st to Tuesday the 6th, so no resting Wednesday falls
    // among them and each day gives one goal.
    for (int day = 0; day < 6; ++day, Pass(G::Day))
        for (const std::int32_t goal : Achievements().GetActiveGroupAchievements()) drawn.push_back(goal);
    ASSERT_EQ(drawn.size(), 6u);
    EXPECT_EQ(std::set(drawn.begin(), drawn.begin() + 3).size(), 3u);
    EXPECT_TRUE(std::equal(drawn.begin(), drawn.begin() + 3, drawn.begin() + 3)) << "in the same order";

    // Without components these two are no longer achievements. The one goal left must then return
    // day after day with no rest, since an empty day would be worse than a repeat.
    for (const std::int32_t gone : {G::FirstGoal, G::SecondGoal}) game.content->Add(gone, "e_gone", "");
    Open("2026-01-08T00:00:00Z");
    for (int day = 0; day < 3; ++day, Pass(G::Day))
        EXPECT_EQ(Achievements().GetActiveGroupAchievements(), std::vector{G::ThirdGoal}) << day;
}

// The player's record still names the goal as active when the game opens again on the same date,
// but its content is gone. The group must replace it at once and not wait for the next round.
TEST_F(AchievementsTest, DrawAnotherGoalOnTheDayOnWhichOneLeavesTheGame) {
    Open();
    const std::int32_t gone = Achievements().GetActiveGroupAchievements().at(0);
    game.content->Add(gone, "e_gone", "");
    Open();
    Pass(1);
    const std::vector<std::int32_t> goals = Achievements().GetActiveGroupAchievements();
    ASSERT_EQ(goals.size(), 1u);
    EXPECT_NE(goals[0], gone);
}

// The season ends on the 15th at midnight. Ten days after the 5th it is noon on the 15th, so the
// season is over and the extension is on offer.
TEST_F(SeasonsTest, OfferTheLastChanceAndReturnTheYearAfter) {
    Open("2026-01-05T12:00:00Z");
    Send(ScoreAchievementCommand::Create(G::Winter, 1));
    EXPECT_FALSE(Seasonal().ShouldShowExtendDialog());
    Pass(10 * G::Day);
    EXPECT_FALSE(Seasonal().IsVisible());
    ASSERT_TRUE(Seasonal().ShouldShowExtendDialog());
    Send(ExtendSeasonalAchievementCommand::Create(G::Winter));
    EXPECT_TRUE(Seasonal().IsUnlocked());
    // The extension lasts two days from the moment it is taken, 12:00:01 on the 15th, and not from
    // the season's own end. The hurry call comes one day before the end, as it does for an
    // ordinary season.
    Seasonal().ScheduleLocalNotifs(remind);
    EXPECT_EQ(reminders, (std::vector<std::string>{"01/16/2026 12:00:01 hurry", "01/17/2026 12:00:01 ends"}));
    Pass(2 * G::Day);
    EXPECT_TRUE(Seasonal().ShouldShowEndedDialog());

    // From the 17th of January, 353 days lead to the 5th of January 2027, inside the next season.
    // It has its usual end again, without the extension, and starts from a score of 0.
    Pass(353 * G::Day);
    Seasonal().CheckAndStartSeasonalAchievement();
    ASSERT_TRUE(Seasonal().GetActiveSeasonalAchievement());
    EXPECT_EQ(Seasonal().GetActiveSeasonalAchievement()->EndTimeUtc(), ParseDateTime("2027-01-15T00:00:00Z"));
    EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Winter).score(), 0);
}

// A score of 11 reaches both tiers, but a claim pays one tier at a time. After the first claim
// there is still something to collect, so the reminders stay; after the second there is nothing to
// hurry for.
TEST_F(SeasonsTest, CallForTheLastDaysUntilAllIsClaimed) {
    Open("2026-01-05T12:00:00Z");
    Send(ScoreAchievementCommand::Create(G::Winter, 11));
    ASSERT_TRUE(Await(Achievements().ClaimAchievementTierRewards(G::Winter)));
    Seasonal().ScheduleLocalNotifs(remind);
    EXPECT_EQ(reminders, (std::vector<std::string>{"01/14/2026 00:00:00 hurry", "01/15/2026 00:00:00 ends"}));

    ASSERT_TRUE(Await(Achievements().ClaimAchievementTierRewards(G::Winter)));
    reminders.clear();
    Seasonal().ScheduleLocalNotifs(remind);
    EXPECT_EQ(reminders, std::vector<std::string>());

    // This is the 21st of December, before the next season starts. What was claimed last season
    // must not silence the reminders for the coming one.
    Pass(350 * G::Day);
    Seasonal().ScheduleLocalNotifs(remind);
    EXPECT_EQ(reminders.size(), 3u) << "the next season begins with nothing claimed";
}

// The first round leaves the prizes unclaimed until the season returns, and the second claims them
// by hand. Each is worth two ribbons, so the totals are 2 and then 4.
TEST_F(SeasonsTest, KeepAWonPrizeUntilItIsClaimedOrTheSeasonReturns) {
    Open("2026-01-05T12:00:00Z");
    const auto score = [&] { return AchievementTiers::GetAchievementState(*game.player, G::Winter).score(); };
    for (const std::int32_t ribbons : {2, 4}) {
        Send(ScoreAchievementCommand::Create(G::Winter, 11));
        Pass(20 * G::Day);
        EXPECT_FALSE(Seasonal().GetActiveSeasonalAchievement());
        // The season ended ten days ago, so this attempt must neither raise the score nor reset
        // it.
        Await(Achievements().TryScore(schema::OpenAppNewDay, std::nullopt, 1));
        EXPECT_EQ(score(), 11) << "its time is over";
        if (ribbons == 2) {
            // 345 days after the 25th of January is the 5th of January 2027. The returning season
            // pays the two old prizes before it clears the score, so the loop below finds nothing
            // left to claim in this round.
            Pass(345 * G::Day);
            Seasonal().CheckAndStartSeasonalAchievement();
            EXPECT_EQ(score(), 0);
        }
        while (Achievements().IsAchievementTierClaimable(G::Winter)) {
            EXPECT_EQ(Achievements().GetUnclaimedPastGoals(), std::vector{G::Winter});
            ASSERT_TRUE(Await(Achievements().ClaimAchievementTierRewards(G::Winter)));
        }
        EXPECT_EQ(game.Held(G::Ribbons), ribbons);
        EXPECT_TRUE(Achievements().GetUnclaimedPastGoals().empty());
    }
}

// One start with a clock that runs ahead begins the next season.
TEST_F(SeasonsTest, GoOnOnceTheClockIsRightAgain) {
    constexpr std::int32_t Spring = 62000;
    game.content->Add(Spring, "e_spring", "", {schema::SeasonalAchievement, schema::Achievement});
    // The copy brings the same tiers, start day and length, so the two seasons differ only in the
    // month.
    game.content->Components(Spring) = game.content->Components(G::Winter);
    game.content->Components(Spring).mutable_seasonal_achievement()->mutable_start_date()->set_month(3);
    Open("2026-01-06T12:00:00Z");
    Send(ScoreAchievementCommand::Create(G::Winter, 1));
    // The dates go forward and back on purpose: a date in March, then the right one, then a year
    // ahead, then the right one again. At each start the season must be the one that fits the
    // clock, even if a later one has already begun.
    for (const auto& [date, season] :
         {std::pair("2026-03-06T12:00:00Z", Spring), std::pair("2026-01-07T12:00:00Z", G::Winter),
          std::pair("2027-01-06T12:00:00Z", G::Winter), std::pair("2026-01-08T12:00:00Z", G::Winter)}) {
        game.clock.SetDate(*ParseDateTime(date));
        Seasonal().CheckAndStartSeasonalAchievement();
        ASSERT_TRUE(Seasonal().GetActiveSeasonalAchievement()) << date;
        EXPECT_EQ(Seasonal().GetActiveSeasonalAchievement()->etid, season);
    }
    // The point won before the jumps is still there. A season begun by a wrong clock must not cost
    // the player the score of the real one.
    EXPECT_EQ(AchievementTiers::GetAchievementState(*game.player, G::Winter).score(), 1);
}

// The season lasts 172800 seconds, two days, so one that starts on the 31st of December is still
// running on the 1st of January of the next year. In a year without a 29th of February the season
// has started by the 28th. A local start in Japan falls at 15:00 UTC on the day before.
TEST_F(SeasonsTest, StartByDateAndCountry) {
    struct Case {
        const char* season;
        const char* now;
        bool isStarted;
    };
    zone.MoveTo("JST-9");
    // With the country unknown, a season for the USA stays closed and one for everywhere else
    // opens.
    GameState::GeoIp = nullptr;
    for (const Case& c :
         {Case{"start_date { month: 12 day: 31 }", "2027-01-01T12:00:00Z", true},
          Case{"start_date { month: 2 day: 29 }", "2027-02-28T00:00:00Z", true},
          Case{"start_date { month: 1 day: 1 type: DateType_Local }", "2026-12-31T15:00:00Z", true},
          Case{"start_date { month: 1 day: 1 } locale: SeasonalAchievementLocale_USA", "2027-01-01T12:00:00Z",
               false},
          Case{"start_date { month: 1 day: 1 } locale: SeasonalAchievementLocale_NotUSA",
               "2027-01-01T12:00:00Z", true},
          Case{"", "2027-01-01T12:00:00Z", false}}) {
        // Without this, the season that an earlier case started would still be in the record and
        // could decide the next case.
        game.player->Record().clear_seasonal_achievement_state();
        game.content->Add(G::Winter, "e_season",
                          Text("feature {} achievement { tiers { goals { score: 1 } } } seasonal_achievement "
                               "{ repeat_yearly: true duration_seconds: 172800 ",
                               c.season, " }"),
                          {schema::SeasonalAchievement});
        Open(c.now);
        EXPECT_EQ(Seasonal().IsUnlocked(), c.isStarted) << c.season;
    }
}

// The season starts on the 28th of December, so on the 1st of January its start lies in the year
// before. It needs an event that starts at exactly that moment: number 41 is one second late and
// leaves the season hidden, while 42 fits and is chosen although 41 is first in the list.
TEST_F(SeasonsTest, PayALeaderboardThatRunsOverNewYear) {
    Winter().set_event_type(schema::SeasonalAchievementEventType_Leaderboard);
    Winter().mutable_start_date()->set_month(12);
    Winter().mutable_start_date()->set_day(28);
    Open();
    const auto events = std::make_shared<FakeEvents>();
    Seasonal().Events = events;
    const DateTime start = *ParseDateTime("2025-12-28T00:00:00Z");
    events->events.push_back({41, start + FromSeconds(1), start + FromSeconds(20 * G::Day)});
    EXPECT_FALSE(Seasonal().IsVisible());
    events->events.push_back({42, start, start + FromSeconds(10 * G::Day)});
    Seasonal().CheckAndStartSeasonalAchievement();
    EXPECT_EQ(
        game.player->Record().seasonal_achievement_state().leaderboards().at(G::Winter).event_instance_id(),
        42);

    // Sets the rank that the service will report and asks whether the player is owed a result.
    // Asking isn't neutral, as the two questions with rank 11 show, so the order of the checks
    // below matters.
    const auto isDue = [&](std::int32_t rank) {
        events->rank = rank;
        return Await(Seasonal().ShouldRewardLeaderboardEvent()) != nullptr;
    };
    EXPECT_FALSE(isDue(3));
    // Event 42 ends on the 7th at midnight and the clock is now one second past that. Before the
    // end even a good rank is not due.
    Pass(6 * G::Day);
    // Rank 11 lies outside both pairs in the standing, 0 to 0 and 1 to 10. It is reported once and
    // then no more, whereas ranks 0 and 3 are due until the Rewarded command records the payment.
    EXPECT_TRUE(isDue(11));
    EXPECT_FALSE(isDue(11));
    EXPECT_FALSE(isDue(-1));
    EXPECT_TRUE(isDue(0));
    EXPECT_TRUE(isDue(3));
    Send(SeasonalLeaderboardCommand::Create(schema::SeasonalLeaderboardCommandType_Rewarded, G::Winter,
                                            MakeResourceGrants(G::Hammers, 5)));
    EXPECT_FALSE(isDue(3));
    EXPECT_EQ(game.Held(G::Hammers), 5);
}

// The resource added here has no regeneration period. It must not keep the manager from serving
// energy, which gains one unit an hour up to 5.
TEST_F(RegenerationTest, GoesOnAfterAStallAndBesideAResourceWithoutAPeriod) {
    game.content->Add(1, "e_stuck", "resource { storage: WalletStorageLocation max_value: 5 }",
                      {schema::RegeneratingResource});
    Open();
    const RegeneratingResourceManager& regeneration = *ServiceLocator::RegeneratingResourceManager;
    Pass(G::Day);
    // At the maximum nothing is on its way, and -1 says so.
    EXPECT_EQ(regeneration.GetSecondsUntilNextResource(G::Energy), -1);
    // The day spent at the maximum doesn't count towards the next unit: the hour starts with this
    // spending. Five units from 00:00:01 are complete at 05:00:01.
    Send(GrantResourceCommand::Create(G::Energy, -5, "battle"));
    regeneration.ScheduleLocalNotifications(remind);
    EXPECT_EQ(reminders, std::vector<std::string>{"01/02/2026 05:00:01 restedenergy_full"});

    // The seconds add up to 1, 3599, 3601, 10801 and 14401. A unit arrives only when its hour is
    // complete, the remainder carries over from one step to the next, and the last long wait stops
    // at 5.
    for (const auto& [seconds, energy] :
         {std::pair(1, 0), {3598, 0}, {2, 1}, {7200, 3}, {3600, 4}, {99'999, 5}}) {
        Pass(seconds);
        EXPECT_EQ(game.Held(G::Energy), energy) << seconds;
    }
}

// No managers are needed here: the reminders are worked out from the player's record and the
// current time alone.
TEST_F(ManagersTest, RemindOfUnpickedCardsAndOfTheFreeReward) {
    for (const std::int32_t bonus : {G::Cards, G::VideoLadder})
        Send(UpdateDailyBonusStateCommand::Create(bonus));
    ScheduleDailyBonusNotifications(*game.player, game.Now(), remind);
    ASSERT_EQ(reminders.size(), 30u);
    EXPECT_EQ(reminders.back(), "01/30/2026 08:00:00 daily_bonus_ready");

    // With both bonuses claimed, the daily series gives way to a single reminder for the free
    // reward of the video ladder.
    reminders.clear();
    for (const std::int32_t bonus : {G::Cards, G::VideoLadder})
        Send(ClaimDailyBonusCommand::Create(bonus, nullptr, -1));
    ScheduleDailyBonusNotifications(*game.player, game.Now(), remind);
    EXPECT_EQ(reminders, std::vector<std::string>{"01/01/2026 20:00:00 daily_bonus_rv_ladder_ready"});
}

// The pairs hold a circle of two (1 and 2), a task that requires itself (3), and a branch where 4
// and 6 both require 5. Following requirements without a check would never end in the first two,
// and would list 5 twice in the last.
TEST_F(TasksTest, EachLiesInOneChainEvenOnABranchOrInACircle) {
    for (const auto& [etid, required] : {std::pair{1, 2}, {2, 1}, {3, 3}, {4, 5}, {6, 5}})
        game.content->Add(etid, Text("e_task_", etid),
                          Text("task { group_id: 'maze' required_completed_tasks: ", required, " }"),
                          {schema::Task});
    game.content->Add(5, "e_fork", "task { group_id: 'maze' }", {schema::Task});
    Open();
    std::vector<std::int32_t> tasks;
    for (const auto& chain : ServiceLocator::Task->GetTaskChainsInGroup("maze"))
        tasks.insert(tasks.end(), chain.begin(), chain.end());
    // The order of the chains doesn't matter here. Duplicates survive the sort, so a task that
    // lies in two chains fails the comparison just as a lost one does.
    std::ranges::sort(tasks);
    EXPECT_EQ(tasks, (std::vector{1, 2, 3, 4, 5, 6}));
}

// Fence, Gate and Well follow one another. The task that requires itself must still give a chain
// of its own, with a size and a depth of 1; their product is 1 only if both are.
TEST_F(TasksTest, OpenOneAfterAnotherForTheirSummedPrice) {
    game.content->Add(1, "e_circle", "task { required_completed_tasks: 1 }", {schema::Task});
    Open();
    TaskManager& tasks = *ServiceLocator::Task;
    std::vector<std::int32_t> opened;
    const Subscription listener = tasks.onTaskCompleted.Subscribe(
        [&](std::int32_t, const std::vector<std::int32_t>& newTasks) { opened = newTasks; });
    EXPECT_EQ(tasks.GetTaskChain(G::Gate), (std::vector{G::Fence, G::Gate, G::Well}));
    EXPECT_EQ(tasks.GetTaskChainInformation(G::Gate).chainDepth, 3);
    EXPECT_EQ(tasks.GetTaskChainInformation(G::Gate).depthInChain, 2);
    EXPECT_EQ(tasks.GetTaskChain(1).size() * tasks.GetTaskChainInformation(1).chainDepth, 1u);

    // Five planks are wanted but don't pay for Fence, and Gate isn't open yet. Both attempts must
    // leave the planks alone.
    game.Hold(G::Planks, 5);
    EXPECT_TRUE(tasks.IsItemNeededForTask(G::Planks));
    EXPECT_FALSE(tasks.ItemCompletesTask(G::Planks));
    for (const std::int32_t task : {G::Fence, G::Gate}) tasks.CompleteTask(task, false);
    EXPECT_EQ(game.Held(G::Planks), 5);

    game.Hold(G::Planks, 20);
    // Fence costs 6 in all, so 20 planks become 14. The second tap finds the task done and must
    // not charge again.
    for (int tap = 0; tap < 2; ++tap) tasks.CompleteTask(G::Fence, false);
    EXPECT_EQ(game.Held(G::Planks), 14);
    EXPECT_EQ(opened, std::vector{G::Gate});
    EXPECT_FALSE(Await(tasks.CompleteWorld(G::World)));
    // With true as the second argument the tasks are completed without payment, so the planks stay
    // at 14. Only after the last of them does the world count as complete.
    for (const std::int32_t task : {G::Gate, G::Well}) tasks.CompleteTask(task, true);
    EXPECT_EQ(game.Held(G::Planks), 14);
    EXPECT_EQ(Await(tasks.CompleteWorld(G::World)).value().size(), 1);
}
