// The clients of events, leagues, leaderboards and live operations, against a service that says anything.

#include "runtime/clock/time_manager.h"
#include "schema/content/seasonal_achievement.pb.h"
#include "services/social/events/event_manager.h"
#include "services/social/events/live_ops_manager.h"
#include "services/social/leagues/leaderboard_manager.h"
#include "services/social/scripted_service_test.h"
#include "social/events/game_event_manager.h"
#include "social/leagues/game_league_manager.h"

namespace Zedoza::Services::Social {
namespace {

using namespace std::chrono_literals;

// Builds the service's replies from offsets in seconds to the game clock, so that a test can put
// an event, a season or a modifier exactly on a boundary.
class ContestClients : public ScriptedServiceTest {
protected:
    // The base constructor has already run here. The clock has to be in place before any calendar
    // is built, because Now() reads it.
    ContestClients() { Game::ServiceLocator::Time = std::make_shared<Game::TimeManager>(); }

    static std::int64_t Now() { return Game::ServiceLocator::Time->GetGameTime().UnixSeconds(); }

    // The first tier holds its rewards as an object, the second as JSON inside a string, so both
    // forms pass through the parser. Of the places checked below, 2 falls in the first tier, 3 in
    // the second and 10 in neither: a tier excludes its start and includes its end.
    static Json Prizes() {
        return ParseJson(R"({"Tiers": [
            {"ThresholdType": 0, "StartThreshold": 0, "EndThreshold": 2, "Presentation": "Gold", "Rewards": {"Grants": [
                {"grantType": "ResourceGrant", "grantSubjectId": "e_card_rare", "grantAmount": 5}]}},
            {"ThresholdType": 0, "StartThreshold": 2, "EndThreshold": 9,
             "Rewards": "{\"HideQuantity\": true, \"Grants\": []}"}]})");
    }

    // Both offsets count from now and may be negative. The ruleset is passed as text and names one
    // action under each of its two keys, which the calendar test expects to find as two scoring
    // actions.
    static Json Event(std::int64_t id, std::int64_t startsIn, std::int64_t endsIn) {
        const char* ruleset = R"({"Actions": ["Auto"], "EventActions": [{"ActionType": "CompleteLevel"}]})";
        return {{"UniqueId", id},
                {"StartsOn", Now() + startsIn},
                {"EndsOn", Now() + endsIn},
                {"TemplateName", "Hunt"},
                {"Configuration",
                 {{"Registration", {{"Ruleset", ruleset}}},
                  {"Scope", Json::object()},
                  {"Scoring", {{"PrimaryScoreName", "Points"}, {"Ruleset", ruleset}}},
                  {"Presentation", Json::object()},
                  {"RewardStructure", Prizes()}}}};
    }

    // Expects an array. Several events can be given in plain braces, but a single one needs
    // Json::array, because braces around one Json value may also be read as a copy of it.
    static Json EventInit(const Json& events) {
        return {{"MyEventState", {{"PlayerId", 7}, {"ParticipantId", 0}}},
                {"Catalog", {{"ActiveEvents", events}}}};
    }

    // A season lasts 100 seconds, and the base time lies beganAgo seconds in the past, or in the
    // future if that is negative. "Five" is listed twice, with 1 and then 5 points, and the tests
    // expect it to be worth 5.
    static Json League(std::int64_t beganAgo = 0) {
        return {{"RecurSeconds", 100},
                {"RecurBaseTime", Now() - beganAgo},
                {"Tiers", {{{"Id", "Low"}, {"StayCount", 1}, {"Rewards", Prizes()}}}},
                {"Actions",
                 {{{"ScoringName", "Five"}, {"ScoringAmount", 1}},
                  {{"ScoringName", "Five"}, {"ScoringAmount", 5}},
                  {{"ScoringName", "Three"}, {"ScoringAmount", 3}}}}};
    }

    // The modifier began 50 seconds ago, so endsIn alone decides whether it still runs; with 0 it
    // is already over. The action "*" applies to every action.
    static Json Modifier(std::int64_t id, double multiplier, const char* action, std::int64_t endsIn = 50) {
        const Json effect = {
            {"EffectType", "LeaguePointsModifier"},
            {"LeaguePointModifier", {{"Multiplier", multiplier}, {"Actions", Json::array({action})}}}};
        return {{"UniqueId", id},
                {"StartsOn", Now() - 50},
                {"EndsOn", Now() + endsIn},
                {"TemplateName", "More"},
                {"Configuration", {{"Effects", Json::array({effect})}}}};
    }

    // Keeps the order of the list, so comparing the result checks the order of events as well as
    // their presence.
    static std::vector<std::int64_t> IdsOf(const EventList& events) {
        std::vector<std::int64_t> ids;
        for (const auto& event : events) ids.push_back(event->uniqueId);
        return ids;
    }
};

TEST_F(ContestClients, TheCalendarKeepsItsOrderAndDropsAnEventWithAnUnknownPrize) {
    Json unknownPrize = Event(5, -9, 9), endless = Event(6, -9, 9);
    // A single grant with an unknown subject, deep inside the first tier, is enough to drop the
    // whole event.
    unknownPrize["/Configuration/RewardStructure/Tiers/0/Rewards/Grants/0/grantSubjectId"_json_pointer] =
        "e_none";
    // The largest 64-bit time must count as an end that has not come yet, which a sum that
    // overflows would turn into the past.
    endless["EndsOn"] = INT64_MAX;
    Start(Welcome({{"EventInit", EventInit({Event(4, 5, 9), Event(1, 0, 9), Event(2, -9, 0), Event(3, 1, 9),
                                            Event(4, -1, 9), unknownPrize, endless})}}));

    const EventManager& events = *social->Events();
    // Event 4 comes twice: the later entry, already running, replaces the one that starts in 5
    // seconds but keeps its place ahead of event 1. An event that starts now is active, and one
    // that ends now, such as event 2, has ended.
    EXPECT_EQ(IdsOf(events.GetCurrentActiveEvents()), (std::vector<std::int64_t>{4, 1, 6}));
    EXPECT_EQ(IdsOf(events.GetEndedEvents()), std::vector<std::int64_t>{2});
    EXPECT_EQ(IdsOf(events.GetUpcomingEvents()), std::vector<std::int64_t>{3});
    EXPECT_TRUE(HasLogged("Event 5 - Hunt failed to parse rewards"));

    const EventConfiguration& configuration = events.GetEventInstanceById(1)->configuration;
    EXPECT_EQ(configuration.scoring.actions.size(), 2u);
    EXPECT_EQ(configuration.rewards.GetRewardForPosition(2)->rewards[0].grant_amount(), 5);
    EXPECT_TRUE(configuration.rewards.GetRewardForPosition(3)->hideQuantity);
    EXPECT_EQ(configuration.rewards.GetRewardForPosition(10), nullptr);
}

TEST(EventScope, IsTheLastKindNamed) {
    using enum EventType;
    // Precedence belongs to the parser and not to the order in the text: Journey wins over Solo
    // and RewardPass over Global, though each is written first. An empty scope is a League, and a
    // Type that is no string, such as 5, leaves the kind as it was.
    const std::pair<const char*, EventType> cases[] = {
        {"{}", League},
        {R"({"Solo": {}})", Solo},
        {R"({"Solo": {"Ruleset": "DuelsJourneyDraft"}})", Draft},
        {R"({"Journey": {}, "Solo": {}})", Journey},
        {R"({"RewardPass": {}, "Global": {}})", RewardPass},
        {R"({"League": {"Type": "Seasonal"}})", Seasonal},
        {R"({"League": {"Type": "None"}})", None},
        {R"({"Global": {"Type": "TeamEventTotal"}})", TeamEventTotal},
        {R"({"Global": {"Type": 5}})", Global},
    };
    // A scope that can't be parsed is compared as None, so that an empty result is never
    // dereferenced and the failing text is printed.
    for (const auto& [text, type] : cases)
        EXPECT_EQ(
            EventScopeConfiguration::Parse(ParseJson(text)).value_or(EventScopeConfiguration{None}).type,
            type)
            << text;
}

TEST_F(ContestClients, ABoardRanksByPlaceInTheListAndRemembersThePlayer) {
    EventLeaderboard board;
    // Player 7 is the fourth entry but gets place 3, so just one of the two broken entries before
    // it takes up a place. Neither of them adds a member id.
    EXPECT_FALSE(
        board.Load(ParseJson(R"({"Scores": [{"PlayerId": 1}, 5, {}, {"PlayerId": 7, "Score": 9}]})"), 7));
    EXPECT_EQ(board.MemberIds(), (std::vector<std::int64_t>{1, 7}));
    EXPECT_EQ(board.GetMyPosition(), 3);
    // The list is empty now, so the place comes from MyPosition, while the score of 9 is kept from
    // the load before.
    EXPECT_TRUE(board.Load(ParseJson(R"({"Scores": [], "MyPosition": 40})"), 7));
    EXPECT_EQ(board.GetMyPosition(), 40);
    EXPECT_EQ(board.me->score, 9);

    // Advancing the clock is not enough by itself; the time manager is updated as well before the
    // board is asked again.
    const auto pass = [this](double seconds) {
        game.clock.Advance(seconds);
        Game::ServiceLocator::Time->Update();
    };
    // A board is still fresh at exactly 60 seconds after loading and stale just beyond that.
    pass(60);
    EXPECT_FALSE(board.IsStale());
    pass(0.01);
    EXPECT_TRUE(board.IsStale());
}

TEST_F(ContestClients, ATeamWithoutPointsDoesNotInheritAPlace) {
    Start(Welcome({{"EventInit", EventInit(Json::array({Event(1, 0, 9)}))}}));
    EventManager& events = *social->Events();
    // The order matters: place 4 has to be stored first, so that the -1 after it proves that an
    // old place is overwritten and not kept. The client is started once, outside the loop, for the
    // same reason.
    for (const int place : {4, -1}) {
        const Json board = {{"EventId", 1}, {"Scores", Json::array()}, {"MyPosition", place}};
        Say("Event", Json({{"UpdatedTeamLeaderboard", board}}).dump());
        Await(events.GetLeaderboardForEvent(1));
        EXPECT_EQ(events.GetEventInstanceById(1)->TeamLeaderboard()->GetMyPosition(), place);
    }
}

TEST_F(ContestClients, ARegistrationIsTriedOnceAndNeedsTheNewState) {
    Start(Welcome({{"EventInit", EventInit({Event(1, 0, 9), Event(2, 0, 9)})}}));
    const auto first = social->Events()->GetEventInstanceById(1),
               second = social->Events()->GetEventInstanceById(2);
    // No reply is scripted for "Event" yet, so the service answers with a bare success. Without a
    // new state that does not count as a registration.
    EXPECT_FALSE(Await(first->BeginRegister()));

    Say("Event", R"({"Successful": true, "UpdatedState": {"PlayerId": 7, "ParticipantId": 0,
                     "ActiveEventState": [{"EventId": 2, "Scores": {"Points": 12}}]}})");
    // The first event fails again without asking, even though a usable reply is waiting. The count
    // of two requests below is made up of its one earlier try and the one for the second event.
    EXPECT_FALSE(Await(first->BeginRegister()));
    EXPECT_TRUE(Await(second->BeginRegister()));
    EXPECT_EQ(BodiesOf("Event").size(), 2u);
    EXPECT_FALSE(first->IsRegistered());
    // The score is taken from ActiveEventState in the reply, where event 2 appears with 12 points
    // and event 1 does not appear at all.
    EXPECT_EQ(second->Score(), 12);

    // Without a name the score goes to the event's PrimaryScoreName, which is "Points" in the
    // configuration; the longer call names its own.
    EXPECT_EQ(Await(second->UpdateScore(3, "a")), ScoreAnswer::Counted);
    EXPECT_EQ(BodiesOf("Event").back()["ScoreName"], "Points");
    EXPECT_EQ(Await(second->UpdateScore("Acorns", 3, "b", true)), ScoreAnswer::Counted);
    EXPECT_EQ(BodiesOf("Event").back()["ScoreName"], "Acorns");

    // Only the service's own refusal is the last word on points.
    for (const auto& [errorCode, answer] :
         {std::pair(1000, ScoreAnswer::Refused), {1004, ScoreAnswer::None}, {1005, ScoreAnswer::None}}) {
        Say("Event", Json{{"Successful", false}, {"ErrorCode", errorCode}}.dump());
        EXPECT_EQ(Await(second->UpdateScore(3, "c")), answer) << errorCode;
    }
}

TEST_F(ContestClients, ASeasonFindsItsEventAndThePlayersRankInIt) {
    Json seasonal = Event(2, 0, 9), another = Event(3, 0, 9);
    // Events 2 and 3 become seasonal, while event 1 keeps its empty scope. Event 3 also gets
    // another template name, so only event 2 meets both conditions of the season.
    for (Json* event : {&seasonal, &another})
        (*event)["Configuration"]["Scope"]["League"]["Type"] = "Seasonal";
    another["TemplateName"] = "Other";
    Start(Welcome({{"EventInit", EventInit({Event(1, 0, 9), seasonal, another})}}));
    Game::GameEventManager events(*social->Events());
    schema::SeasonalAchievementComponent season;
    season.add_valid_event_template_names("Hunt");

    const auto found = events.GetActiveSeasonalEvent(season);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].uniqueId, 2);
    // The unscripted reply brings no leaderboard, so there is no standing to give.
    EXPECT_FALSE(Await(events.GetStanding(2)));
    // The player is not among the scores, as happens far down a long board, so the rank can only
    // come from MyPosition.
    Say("Event", R"({"UpdatedLeaderboard": {"EventId": 2, "Scores": [{"PlayerId": 1}], "MyPosition": 600}})");
    EXPECT_EQ(Await(events.GetStanding(2))->rank, 600);
}

TEST_F(ContestClients, SeasonsFollowTheCalendarAndARefusalStillTellsTheStanding) {
    // The results match beganAgo / 100 + 1 with the division cut towards zero: 99 gives 0 + 1 and
    // 100 gives 1 + 1. Before the base time, -99 still gives season 1 and only -100 gives 0, where
    // rounding down would give 0 for both.
    for (const auto& [beganAgo, season] : {std::pair{0, 1}, {99, 1}, {100, 2}, {-99, 1}, {-100, 0}}) {
        Start(Welcome({{"League", League(beganAgo)}}));
        EXPECT_EQ(social->Leagues()->CurrentSeason(), season) << beganAgo;
    }
    // Taken only after the loop, since each Start replaces the social manager and the clients it
    // owns.
    LeagueManager& leagues = *social->Leagues();
    const Json written = leagues.Configuration()->ToJsonDictionary();
    // Writing, parsing and writing again must lose nothing, so the two written forms are compared.
    EXPECT_EQ(LeagueConfiguration::Parse(written)->ToJsonDictionary(), written);

    EXPECT_FALSE(Await(leagues.RegisterForLeagues()));  // a success without the player
    // Season 1 is claimed and season 2 has an empty reward tier, so both are passed over and
    // season 3 is the first that can be claimed.
    const Json rewards = {
        {{"Season", 1}, {"Claimed", true}}, {{"Season", 2}, {"RewardTier", Json::object()}}, {{"Season", 3}}};
    // This reply lacks "Successful", so the call fails, but the player in it is still taken over,
    // and with it the league and the rewards.
    Say("League",
        Json({{"Player", Profile(7, {{"CurrentLeague", "Low"}, {"LeagueRewards", rewards}})}}).dump());
    EXPECT_FALSE(Await(leagues.RegisterForLeagues()));
    EXPECT_TRUE(leagues.IsRegistered());
    EXPECT_EQ(leagues.GetFirstUnclaimedReward()->season, 3);
}

TEST_F(ContestClients, ModifiersAddUpAndHalvesGoToEven) {
    struct Case {
        const char* name;
        Json operations;
        int five, three;
    };
    // The gains are added, not multiplied: 1.5 and 2 together give 1 + 0.5 + 1 = 2.5, so 5 points
    // become 12.5 and round to the even 12. One modifier of 1.5 turns 5 into 7.5 and then 8, and 3
    // into 4.5 and then 4. In the last case one modifier has ended and the other, at 0.5, takes
    // nothing away.
    for (const Case& c : std::vector<Case>{
             {"none", Json::array(), 5, 3},
             {"one for all", Json::array({Modifier(1, 1.5, "*")}), 8, 4},
             {"two", {Modifier(1, 1.5, "*"), Modifier(2, 2, "Five")}, 12, 4},
             {"over, and no gain", {Modifier(1, 2, "*", 0), Modifier(2, 0.5, "*")}, 5, 3},
         }) {
        SCOPED_TRACE(c.name);
        Start(Welcome(
            {{"League", League()}, {"LiveOpsInit", {{"Catalog", {{"LiveOpsEvents", c.operations}}}}}}));
        // Built anew for every case, because it works on the clients that the latest Start
        // created.
        const Game::GameLeagueManager leagues(*social->Leagues(), *social->LiveOps());
        EXPECT_EQ(leagues.GetLeaguePointsForAction("Five"), c.five);
        EXPECT_EQ(leagues.GetLeaguePointsForAction("Three"), c.three);
        // An action that the league does not list gives -1, which keeps it apart from one worth 0
        // points.
        EXPECT_EQ(leagues.GetLeaguePointsForAction("Other"), -1);
    }
}

TEST_F(ContestClients, AQueryFailsOnAnswersThatWereNotAskedFor) {
    Start(Welcome());
    // Each reply claims success but has no entry for the query that was sent: none at all, null,
    // or one under another name.
    for (const char* queries : {"{}", "null", R"({"other": {"PlayerIds": [], "Scores": []}})"}) {
        Say("Query", Text(R"({"Successful": true, "Queries": )", queries, "}"));
        EXPECT_FALSE(Await(social->Leaderboards()->QueryTop({.leaderboardName = "best"}))) << queries;
    }
    // Offline the same query succeeds with an empty list. The count stays at the three requests
    // made online, so nothing was sent.
    Start(Welcome(), true);
    EXPECT_TRUE(Await(social->Leaderboards()->QueryTop({.leaderboardName = "best"}))->empty());
    EXPECT_EQ(BodiesOf("Query").size(), 3u);
}

TEST_F(ContestClients, SurviveSpoiledCalendars) {
    const Json whole = {
        {"EventInit", EventInit({Event(1, 0, 9), Event(2, 5, 9)})},
        {"League", League()},
        {"LeagueLeaderboard", {{"EventId", 1}, {"Scores", {{{"PlayerId", 7}, {"Score", 1}}}}}},
        {"LiveOpsInit", {{"Catalog", {{"LiveOpsEvents", Json::array({Modifier(1, 2, "*")})}}}}}};
    // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
    std::mt19937 dice(14);
    int eventsRead = 0;
    for (int round = 0; round < 100; ++round) {
        const Json spoiled = TryParseJson(Spoil(whole, dice));
        // Cut or garbled text often no longer parses to an object, and then there is nothing to
        // merge into the reply.
        if (!spoiled.is_object()) continue;
        ASSERT_TRUE(Start(Welcome(spoiled)).successful);
        const Game::GameLeagueManager leagues(*social->Leagues(), *social->LiveOps());
        // The results are of no interest here; the calls only have to cope with whatever the
        // parsers let through.
        leagues.TimeTillNextLeague();
        leagues.GetLeaguePointsForAction("Five");
        eventsRead += std::ssize(social->Events()->GetCurrentActiveEvents());
    }
    // Guards against a loop that proves nothing. An undamaged calendar gives one active event per
    // round, since event 2 starts only in 5 seconds, so more than ten means that many calendars
    // were really read.
    EXPECT_GT(eventsRead, 10);
}

}
}
