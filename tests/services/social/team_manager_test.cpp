/*
 * These tests cover how the team manager reads teams, replaces the one it holds and announces
 * requests for help. Most begin with a start whose reply already contains the Owls, with players 7
 * (the local one) and 8 in the roster, then script the next replies to Team commands and look at
 * the manager, the cached profiles and the events. The main rule is that a held team changes only
 * through a readable, successful reply, and that late or repeated news has no further effect. The
 * last test feeds randomly spoiled replies through the same paths.
 */
#include "services/social/teams/team_manager.h"

#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/scripted_service_test.h"
#include "services/social/teams/team_member_request.h"

using namespace Zedoza;
using namespace Zedoza::Services::Social;

class TeamService : public ScriptedServiceTest {
protected:
    // Builds a request by player 8 with one clicker per given id. Both payloads are JSON held as
    // text inside the JSON, so they have to be parsed a second time to yield the grant of 7.
    static Json HelpRequest(std::vector<int> clickerIds) {
        const std::string payload =
            R"({"Grants":[{"grantType":"ResourceGrant","grantSubjectId":49774,"grantAmount":7}]})";
        Json clickers = Json::array();
        for (const int id : clickerIds) clickers.push_back({{"PlayerId", id}, {"ClickedOn", 5}});
        return {{"UniqueId", "r1"},           {"PlayerId", 8},
                {"Type", "CoinRequest"},      {"ClickerPayload", payload},
                {"ReceiverPayload", payload}, {"ClickerMax", 5},
                {"Clickers", clickers}};
    }

    // The given members replace those of the same name at the top level only. A new Roster
    // therefore takes the place of the whole list, and nothing is merged into players 7 and 8.
    static Json Owls(const Json& members = Json::object()) {
        Json team = ParseJson(R"({"TeamId": 4, "AppId": 65, "Language": "EN", "TeamName": "Owls#1",
            "Emblem": "Moon", "MaxCapacity": 30, "PendingRequests": [{"PlayerId": 9}],
            "Roster": [{"PlayerId": 7, "Role": 2}, {"PlayerId": 8, "Role": 0, "OutstandingRequests": []}]})");
        team.update(members);
        return team;
    }

    static Json InitMembers() {
        return {{"TeamConfiguration",
                 {{"TeamRequestConfiguration", {{"CoinRequest", {{"ReceiverLimitCount", 3}}}}}}},
                {"TeamEmblemOptions", {"Moon", "Oak"}},
                {"Friends", Json::array({Profile(8)})},
                {"MyTeam", Owls()}};
    }

    TeamManager& Teams() const { return *social->Teams(); }

    // Those in the player's team, the player aside.
    std::set<std::int64_t> Mates() const {
        std::set<std::int64_t> mates;
        if (const auto& team = Teams().MyTeam())
            for (const TeamMember& member : team->roster)
                if (member.playerId != 7) mates.insert(member.playerId);
        return mates;
    }
    // A reply to a Team command whose roster is the local player and the given mates. Mates()
    // leaves out player 7, so OwlsWith({8, 9}) should read back as {8, 9}.
    static std::string OwlsWith(const std::vector<int>& mates) {
        Json roster = Json::array({{{"PlayerId", 7}, {"Role", 2}}});
        for (const int mate : mates) roster.push_back({{"PlayerId", mate}, {"Role", 0}});
        return Welcome({{"NewTeam", Owls({{"Roster", roster}})}});
    }
};

TEST_F(TeamService, DropsATeamOnlyForWhatItCannotDoWithout) {
    struct Case {
        const char* change;
        bool isRead;
    };
    // Id, emblem and roster are indispensable and strictly typed: even 4.0 is refused as an id. An
    // empty roster is fine, a null one or one with a bare number is not. A join policy of 7 is
    // accepted but -1 is not, and a bad pending request does not cost the team.
    for (const Case& c : {Case{R"({"TeamId": 0})", false}, Case{R"({"TeamId": 4.0})", false},
                          Case{R"({"Emblem": ""})", false}, Case{R"({"Roster": null})", false},
                          Case{R"({"Roster": [3]})", false}, Case{R"({"JoinPolicy": -1})", false},
                          Case{R"({"JoinPolicy": 7})", true}, Case{R"({"Roster": []})", true},
                          Case{R"({"PendingRequests": [{"PlayerId": -5}]})", true}})
        EXPECT_EQ(Team::Parse(Owls(ParseJson(c.change))).has_value(), c.isRead) << c.change;

    // A roster entry without a PlayerId stays in the list, yet it does not make player 7 a member.
    // The join policy 7 is kept too and reaches the statistics as the text "7".
    const auto team = Team::Parse(Owls(ParseJson(R"({"Roster": [{"Role": 2}], "JoinPolicy": 7})")));
    EXPECT_EQ(team->roster.at(0).role, TeamRole::Member);
    EXPECT_EQ(team->GetRole(7), TeamRole::NotAMember);
    EXPECT_EQ(std::get<std::string>(GetTeamStatsProps(&*team, "Join").at(Game::StatsProp::team_policy)), "7");
}

TEST_F(TeamService, KeepsItsTeamUnlessAGoodReplySaysOtherwise) {
    Start(Welcome(InitMembers()));
    int updates = 0;
    const auto subscription = Teams().OnCurrentTeamUpdated.Subscribe([&](const auto&) { ++updates; });

    // A refusal leaves the team alone. The refresh reports plain false, whereas the edit passes on
    // the service's code.
    Say("Team", R"({"Successful": false, "ErrorCode": 15013})");
    EXPECT_FALSE(Await(Teams().RefreshMyTeam()));
    EXPECT_EQ(Await(Teams().EditTeam({"Larks", "Oak", TeamJoinPolicy::TeamPolicyClosed}, 0)), 15013);
    // Index 0 is the body of the refresh and index 1 that of the edit. A closed team goes out as
    // policy 0.
    EXPECT_EQ(BodiesOf("Team").at(1)["JoinPolicy"], 0);
    // This reply counts as successful, but its roster is a number, so the edit ends with 1003 and
    // the held team stays. No update may have been announced up to here.
    Say("Team", Welcome({{"NewTeam", Owls({{"Roster", 1}})}}));
    EXPECT_EQ(Await(Teams().EditTeam({"Larks", "Oak"}, 0)), 1003);
    EXPECT_EQ(updates, 0);

    // An accepted team is also written through to the cached profiles: mate 8 gets the new emblem
    // and the local player the team's id.
    Say("Team", Welcome({{"NewTeam", Owls({{"Emblem", "Oak"}})}}));
    EXPECT_TRUE(Await(Teams().RefreshMyTeam()));
    EXPECT_EQ(social->Profiles()->GetCachedProfile(8)->guildEmblem, "Oak");
    EXPECT_EQ(social->Profiles()->Me()->guildId, 4);

    // A successful reply without NewTeam means that the player has no team. This clears the team,
    // sets the guild id back to -1 and raises the second and last update.
    Say("Team", Welcome());
    EXPECT_TRUE(Await(Teams().RefreshMyTeam()));
    EXPECT_EQ(Teams().MyTeam(), nullptr);
    EXPECT_EQ(social->Profiles()->Me()->guildId, -1);
    EXPECT_EQ(updates, 2);
}

TEST_F(TeamService, ALateReplyNeverUndoesWhatCameSince) {
    const std::string noTeam = Welcome(), owls = OwlsWith({8});
    struct Case {
        const char* title;
        std::string before, after;  // what the service says, and then
        std::function<QCoro::Task<bool>()> change;
        std::set<std::int64_t> mates;
    };
    // Each case names the team before and after a change. In "put out", for instance, the held
    // reply still lists 8 and 9, and applying it after the kick would bring 9 back.
    const Case cases[] = {
        {"joined", noTeam, owls, [&] { return Teams().JoinTeam(4, 1, 1); }, {8}},
        {"left", owls, noTeam, [&] { return Teams().LeaveTeam(1); }, {}},
        {"put out", OwlsWith({8, 9}), owls, [&] { return Teams().KickPlayer(9); }, {8}},
        {"another refresh", OwlsWith({8}), OwlsWith({8, 9}), [&] { return Teams().RefreshMyTeam(); }, {8, 9}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.title);
        Start(Welcome(InitMembers()));
        // This scripted reply serves twice: it puts the manager in the state before the change,
        // and it is also the answer the late refresh will carry.
        Say("Team", c.before);
        Await(Teams().RefreshMyTeam());

        HoldReplyTo("Team");
        const auto late = Follow(Teams().RefreshMyTeam());
        // The held reply must have been made from the old script before the new one is set, or the
        // late refresh would carry the new state and the test would prove nothing.
        WaitUntilHeld();
        Say("Team", c.after);
        const auto change = Follow(c.change());
        // These frames give the change time to overtake the held refresh. It may also still be
        // waiting when the reply is released, which is why both tasks are awaited afterwards.
        for (int frames = 0; frames < 50; ++frames) Step();
        Release();
        WaitUntil([&] { return late->has_value() && change->has_value(); });
        EXPECT_TRUE(change->value());
        EXPECT_EQ(Mates(), c.mates);
    }
}

TEST_F(TeamService, AnnouncesEachRequestAndAnswerOnceWhicheverWayItComes) {
    Start(Welcome(InitMembers()));
    std::vector<std::string> heard;
    const auto posted = Teams().OnNewRequestPosted.Subscribe(
        [&](const TeamMember& poster, const auto&) { heard.push_back(Text("asked by ", poster.playerId)); });
    const auto clicked =
        Teams().OnNewRequestClickers.Subscribe([&](const auto&, const auto&, const auto& clickers) {
            for (const RequestClicker& clicker : clickers)
                heard.push_back(Text("helped by ", clicker.playerId));
        });
    // Plays the way by which requests arrive through chat: the request travels as JSON text
    // together with the id of its sender.
    const auto push = [&](std::int64_t sentBy, const Json& request) {
        social->Chat()->OnDataUpdate.Raise(DataUpdateSubject::TeamRequest,
                                           {.sentBy = sentBy, .gameMetaData = request.dump()});
    };

    // Player 66 is not in the roster, so nothing is announced, although the request itself names
    // player 8.
    push(66, HelpRequest({}));  // a stranger
    EXPECT_TRUE(heard.empty());
    push(8, HelpRequest({}));
    const auto request = Teams().MyTeam()->GetMember(8)->GetTeamMemberRequest("r1");
    // The reply to the click lists players 9 and 7, so both are announced, not just the local
    // player who clicked.
    Say("Team",
        Welcome({{"NewRequest", HelpRequest({9, 7})}, {"ClickPayload", "coins"}, {"Signature", "secret"}}));
    EXPECT_EQ(Await(Teams().ClickRequest(request)).signature, "secret");
    // The same clickers now come through chat as well. They are already known, and the list of
    // announcements stays at three.
    push(7, HelpRequest({9, 7}));
    EXPECT_EQ(heard, (std::vector<std::string>{"asked by 8", "helped by 9", "helped by 7"}));
    EXPECT_EQ(request->clickerGrants.at(0).grant_amount(), 7);
    // The reply does get logged, which gives the check for the secret below something to search.
    EXPECT_TRUE(HasLogged("Got response "));
    EXPECT_FALSE(HasLogged("secret"));

    // A successful reply that lacks the request and its signed payload is an error for a click.
    Say("Team", Welcome());
    EXPECT_EQ(Await(Teams().ClickRequest(request)).errorCode, 1003);
}

TEST_F(TeamService, SurvivesRepliesThatAreCutMistypedOrScrambled) {
    Json team = Owls();
    team["Roster"][1]["OutstandingRequests"].push_back(HelpRequest({7, 9}));
    Json members = InitMembers();
    // One reply contains what every call below reads, because the same spoiled text answers the
    // start, the Team commands and the search.
    members.update(
        {{"MyTeam", team},
         {"NewTeam", team},
         {"NewRequest", HelpRequest({9})},
         {"TeamMemberState", ParseJson(R"({"RequestState": {"Types": {"A": {"RecentSends": [1]}}}})")},
         {"ChatRoom", ParseJson(R"({"RoomId": "t", "MaxHistory": 5, "Signature": "s",
                                               "RoomType": "Team", "Language": "EN"})")},
         {"SearchResults", {{"8", Profile(8, {{"LastSeenTimestamp", 1}})}}},
         {"Results", ParseJson(R"([{"TeamName": "A", "TeamLanguage": "EN", "TeamEmblem": "Oak",
                                               "IsNewbie": false, "TeamJoinPolicy": 1}])")}});
    const Json whole = ParseJson(Welcome(members));
    // The fixed seed makes the dice roll the same numbers in each run. The trace also shows the
    // reply, so a failing round can be studied.
    std::mt19937 dice(13);
    int started = 0;
    constexpr int Rounds = 120;

    for (int round = 0; round < Rounds; ++round) {
        const std::string reply = Spoil(whole, dice);
        SCOPED_TRACE(reply);
        // A refused start is a valid outcome and leaves nothing to exercise in this round.
        if (!Start(reply).successful) continue;
        ++started;
        Say("Team", reply);
        Say("Search", reply);
        Await(Teams().DoRegistration(1));
        Await(Teams().CreateRequest("CoinRequest"));
        Await(Teams().DoRecommend(1, 100, 0));
        // The search results are put to use, since an odd timestamp might do harm only when it is
        // formatted.
        for (const auto& profile : Await(social->Profiles()->SearchForPlayers("Ann")))
            profile->LastSeenLocalized();
        EXPECT_TRUE(social->Profiles()->Me()->IsValid());
        if (const auto& mine = Teams().MyTeam()) EXPECT_TRUE(mine->teamId > 0 && mine->maxCapacity > 0);
    }
    // Keeps the test meaningful: with 120 rounds, more than 30 and fewer than 120 must start.
    // Otherwise the spoiling would be too harsh to reach the calls below the start, or too mild to
    // break one.
    EXPECT_GT(started, Rounds / 4);
    EXPECT_LT(started, Rounds);
}
