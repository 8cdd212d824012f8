/*
 * Plays the game's teams from founding to leaving, against a backend that the tests can stop,
 * restart or have lose requests and replies. The local player acts through Teams(), TeamChat() and
 * Profiles(), while other players are Peer objects that post straight to the backend. What a peer
 * does reaches the game from outside, which is why many steps wait with WaitUntil or call
 * RefreshMyTeam before they check it. Finish yields a task's result, whereas Follow lets the task
 * run on beside the test. OpenWithTeams has to come before the first team call, because it waits
 * for the registration.
 */
#include <QRegularExpression>

#include "analytics/analytics_manager.h"
#include "commands/social/team_commands.h"
#include "common/texts/qt_text.h"
#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "player/grant_context.h"
#include "runtime/clock/game_time.h"
#include "schema/commands/player_command.pb.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"
#include "services/social/teams/team_member_request.h"
#include "services/social/transport/social_error_codes.h"
#include "social/social_test.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace Zedoza::Services::Social;
using namespace std::chrono_literals;
using Sandbox::Peer;

class TeamPlay : public SocialTest {
protected:
    static constexpr auto Coins = TeamMemberRequest::RequestTypeCoins;

    // The 1000 gems pay for the teams that the tests found, in one test two of them. Returning
    // before HasRegistered would let a test call the service too early.
    void OpenWithTeams() {
        UseDeveloperBuild();  // which logs every line
        Given([](Player& player) {
            player.ProgressWaves(20);
            player.GrantResource(KnownETs::PremiumCurrency, 1000, GameTime::Now(), GrantContextType::Event);
        });
        WaitUntil([] { return Teams().HasRegistered(); });
    }

    // What the task adds to the wallet; the battle earns nothing meanwhile.
    double CoinsFrom(const std::function<QCoro::Task<PlayerCommandResult>()>& task) {
        const BigDouble before = ActivePlayer().GetBigResourceValue(KnownETs::Coins);
        // The task is started once and then driven by the event loop. The balance is read again
        // only when the result is there, so a grant made on the way is counted.
        const auto result = Follow(task());
        while (!result->has_value()) QCoreApplication::processEvents();
        return (ActivePlayer().GetBigResourceValue(KnownETs::Coins) - before).ToDouble();
    }

    // Reads through TeamChat() without a check, and that is null once the player is out of a team,
    // so call this only while a room is open.
    static std::vector<std::string> ChatTexts() {
        std::vector<std::string> texts;
        for (const ChatMessage& message : TeamChat()->LoadedMessages()) texts.push_back(message.text);
        return texts;
    }

    // Compares with the session as it is at the time of the call, so it belongs at the end of a
    // test, when the log is full.
    void ExpectNoSecretIn(const LogRecorder& log) {
        const Services::ServiceSession session = ServiceLocator::UserAccountManager->Session();
        // Without a logged response the searches below would pass on a log that never had the
        // chance to hold a token.
        EXPECT_TRUE(std::ranges::any_of(
            log.lines, [](const auto& line) { return line.message.starts_with("Got response"); }));
        for (const auto& [level, line] : log.lines) {
            EXPECT_EQ(line.find(session.gameSessionToken), line.npos) << line;
            EXPECT_EQ(line.find(session.userSessionToken), line.npos) << line;
            // A signature may appear only masked: Signature":"*** passes, while Signature":"ab
            // fails on the a. An empty value fails too, as its closing quote is not an asterisk.
            EXPECT_FALSE(ToQt(line).contains(QRegularExpression(R"(Signature":"[^*])"))) << line;
        }
    }
};

TEST_F(TeamPlay, AFounderApprovesTalksHelpsAndHandsOver) {
    const LogRecorder log;
    OpenWithTeams();
    const std::int64_t me = ActivePlayer().Id();
    const std::int32_t gems = Gems();
    // CreateTeam answers an error code, with 0 for success. A refused name must cost nothing,
    // hence the second look at the gems.
    EXPECT_EQ(Finish(Teams().CreateTeam({"Owl", "Moon"})), SocialErrorCodes::TeamsNameTooShort);
    EXPECT_EQ(Gems(), gems);
    ASSERT_EQ(Finish(Teams().CreateTeam({"Night Owls", "Moon", TeamJoinPolicy::TeamPolicyApproval})), 0);
    EXPECT_EQ(gems - Gems(), Teams().Tuning().team_create_cost().check_amount());
    // The equality above would also hold for a price of zero, so this makes sure that founding
    // costs something.
    EXPECT_LT(Gems(), gems);
    EXPECT_EQ(ServiceLocator::Analytics->GetTeamType(), "regular");

    Peer bob(Backend(), "Bob");
    // The search term differs from the name in case and lacks its last letter, and still has to
    // find the team.
    const Json found = bob.Post("Team/Search", {{"SearchTerm", "night owl"}, {"Count", 10}})["Results"].at(0);
    bob.Post("Team/Join", {{"TeamId", found["TeamId"]}});
    // The team takes members by approval, so Bob's join arrives as a pending request. Nothing here
    // asks for a refresh; the game has to learn of it by itself.
    WaitUntil([] { return !Teams().MyTeam()->pendingRequests.empty(); });
    ASSERT_TRUE(Finish(Teams().ApproveJoinRequest(Teams().MyTeam()->pendingRequests[0])));
    EXPECT_EQ(Teams().MyTeam()->GetRole(bob.Id()), TeamRole::Member);
    EXPECT_EQ(bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"])["OtherPlayers"].size(), 2);
    WaitUntil([&] { return TeamChat()->IsPlayerOnline(bob.Id()); });

    // Cyrillic, Chinese, emoji and angle brackets must come through unchanged in both directions.
    // The reply is sent only after Bob's line has arrived, which fixes the order compared below.
    bob.Say("Привет, 世界 🦉");
    WaitUntil([] { return !ChatTexts().empty(); });
    TeamChat()->SendUserMessage("Grüß dich <b>🍄</b>");
    WaitUntil([] { return ChatTexts().size() == 2; });
    bob.Hear("NewMessage", {{"Text", "Grüß dich <b>🍄</b>"}, {"SentBy", me}});
    EXPECT_EQ(ChatTexts(), (std::vector<std::string>{"Привет, 世界 🦉", "Grüß dich <b>🍄</b>"}));

    const auto request = Finish(Teams().PostTeamRequest(Coins)).newRequest;
    ASSERT_TRUE(request);
    // Nobody can help with a request of their own.
    EXPECT_FALSE(Teams().CanClickRequest(*request));
    bob.Post("Team/ClickRequest",
             {{"RequestType", Coins}, {"RequestId", request->uniqueId}, {"OwningPlayerId", me}});
    WaitUntil([] { return Teams().NumOutstandingClicks() == 1; });
    // Claiming twice with the same request and helper shows that a click is paid once: the full
    // receiver grant first, then 0.
    const auto claim = [&] { return Teams().ClaimRequest(request, bob.Id()); };
    EXPECT_EQ(CoinsFrom(claim), request->receiverGrants.at(0).grant_amount());
    EXPECT_EQ(CoinsFrom(claim), 0);
    EXPECT_EQ(Teams().NumOutstandingClicks(), 0);

    // A leader cannot walk out on the remaining members. Leaving works only after the leadership
    // has gone to Bob.
    EXPECT_FALSE(Finish(Teams().LeaveTeam()));
    EXPECT_TRUE(Finish(Teams().AbdicateLeadershipTo(*Teams().MyTeam()->GetMember(bob.Id()))));
    EXPECT_TRUE(Finish(Teams().LeaveTeam()));
    WaitUntil([] { return !TeamChat(); });
    EXPECT_FALSE(Teams().MyTeam());
    ExpectNoSecretIn(log);
}

TEST_F(TeamPlay, AnApplicantIsLetInHelpsOnceAndIsPutOut) {
    // Both errors are provoked below: the duplicate by clicking the same request again, the other
    // by Bob's kick.
    ExpectError("GOT KICKED!");
    ExpectError("Duplicate click for request");
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    const std::int64_t teamId = Found(bob, "Night Owls", true);
    const TeamSummary found = Finish(Teams().Search("Night Owls")).value().at(0);
    ASSERT_TRUE(Teams().CanJoinTeam(found));
    // True means here that the application was accepted, not that the player is in: MyTeam stays
    // null until Bob approves. A fresh summary must then no longer offer to join.
    EXPECT_TRUE(Finish(Teams().JoinTeam(found, "search")));
    EXPECT_FALSE(Teams().MyTeam());
    EXPECT_FALSE(Teams().CanJoinTeam(Finish(Teams().GetTeamSummary(teamId)).value()));

    bob.Post("Team/ApproveInvite", {{"PlayerId", ActivePlayer().Id()}});
    WaitUntil([] { return TeamChat() != nullptr; });
    // A plain member has no officer's rights, so kicking the leader has to be refused.
    EXPECT_FALSE(Teams().CurrentPlayerIsAtLeastOfficer());
    EXPECT_FALSE(Finish(Teams().KickPlayer(*Teams().MyTeam()->GetMember(bob.Id()))));

    std::shared_ptr<TeamMemberRequest> request;
    // The handler shares ownership of the request that the event carries, so the clicks below work
    // on the very object the game announced.
    const auto posted =
        Teams().OnNewRequestPosted.Subscribe([&](const auto&, const auto& asked) { request = asked; });
    bob.Post("Team/CreateRequest", {{"RequestType", Coins}});
    WaitUntil([&] { return request != nullptr; });
    ASSERT_TRUE(Teams().CanClickRequest(*request));
    const auto click = [&] { return Teams().ClickRequest(request); };
    EXPECT_EQ(CoinsFrom(click), request->clickerGrants.at(0).grant_amount());
    EXPECT_FALSE(Teams().CanClickRequest(*request));
    // The second click is made although CanClickRequest already says no, to show that even a
    // forced one pays nothing.
    EXPECT_EQ(CoinsFrom(click), 0);

    bob.Post("Team/KickPlayer", {{"PlayerId", ActivePlayer().Id()}});
    WaitUntil([] { return !Teams().MyTeam() && !TeamChat(); });
    // Being put out does not bar the way back: the summary found before joining is good for
    // joining again.
    EXPECT_TRUE(Teams().CanJoinTeam(found));
}

// Whatever a kill takes, both sides of a help have their coins in the end, and once.
TEST_F(TeamPlay, HelpIsPaidOnceThoughTheSaveGetsLost) {
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    const std::int64_t me = ActivePlayer().Id();
    // Looks the request up anew on each call, so it is the one the team holds now. With no request
    // there, at(0) would throw, hence the refresh before the first use.
    const auto hisRequest = [&] {
        const TeamMember* member = Teams().MyTeam()->GetMember(bob.Id());
        return member->outstandingRequests.at(0);
    };
    const auto mine = Finish(Teams().PostTeamRequest(Coins)).newRequest;
    bob.Post("Team/ClickRequest",
             {{"RequestType", Coins}, {"RequestId", mine->uniqueId}, {"OwningPlayerId", me}});
    bob.Post("Team/CreateRequest", {{"RequestType", Coins}});
    WaitUntil([&] { return Teams().NumOutstandingClicks() == 1; });
    ASSERT_TRUE(Finish(Teams().Service().RefreshMyTeam()));

    const auto claim = [&] { return Teams().ClaimRequest(mine, bob.Id()); };
    const auto help = [&] { return Teams().ClickRequest(hisRequest()); };
    // A full copy of the record, taken after both clicks were posted but before either side was
    // paid.
    const schema::Player unpaid = ActivePlayer().Record();
    EXPECT_EQ(CoinsFrom(claim), 100);
    EXPECT_EQ(CoinsFrom(help), 25);
    EXPECT_EQ(CoinsFrom(claim), 0);
    EXPECT_FALSE(Teams().CanClickRequest(*hisRequest()));

    ActivePlayer().Record() = unpaid;  // as a kill before the save leaves it
    // Only the local record went back; nothing resets the backend. The claim is open again and
    // both payments must repeat, 100 for the one who asked and 25 for the helper, since the
    // restored record holds neither.
    EXPECT_EQ(Teams().NumOutstandingClicks(), 1);
    EXPECT_EQ(CoinsFrom(claim), 100);
    EXPECT_EQ(CoinsFrom(help), 25);
}

TEST_F(TeamPlay, HelpIsOfferedOnlyWhereItPaysAndKeptForWhoLeaves) {
    ExpectError("GOT KICKED!");
    OpenWithTeams();
    Peer bob(Backend(), "Bob"), cat(Backend(), "Cat");
    Join(Found(bob, "Night Owls"));
    const auto mine = Finish(Teams().PostTeamRequest(Coins)).newRequest;
    bob.Post(
        "Team/ClickRequest",
        {{"RequestType", Coins}, {"RequestId", mine->uniqueId}, {"OwningPlayerId", ActivePlayer().Id()}});
    bob.Post("Team/CreateRequest", {{"RequestType", Coins}});
    ASSERT_TRUE(Finish(Teams().Service().RefreshMyTeam()));
    const auto request = Teams().MyTeam()->GetMember(bob.Id())->outstandingRequests.at(0);
    EXPECT_TRUE(Teams().CanClickRequest(*request));
    // Nothing but the time changes between the two checks, so it is age alone that closes the
    // request.
    PassTime(8h + 1s);
    EXPECT_FALSE(Teams().CanClickRequest(*request));

    bob.Post("Team/KickPlayer", {{"PlayerId", ActivePlayer().Id()}});
    WaitUntil([] { return !Teams().MyTeam() && !TeamChat(); });
    Join(Found(cat, "Early Larks"));
    // Bob's click was made in the team the player has been put out of, and it still counts after
    // joining another.
    EXPECT_EQ(Teams().NumOutstandingClicks(), 1);
    const TeamMember& me = *Teams().MyTeam()->GetMember(ActivePlayer().Id());
    // Lowers the grant in the team's own data to a worthless sum, which takes the click out of the
    // count. The request kept in mine still pays its 100.
    me.outstandingRequests.at(0)->receiverGrants.at(0).set_grant_amount(1);
    EXPECT_EQ(Teams().NumOutstandingClicks(), 0) << "one coin buys no tower";
    EXPECT_EQ(CoinsFrom([&] { return Teams().ClaimRequest(mine, bob.Id()); }), 100);
}

TEST_F(TeamPlay, WhatWasDoneAlthoughTheReplyGotLostCountsAsDone) {
    AllowError("");  // the transport says it in many ways
    OpenWithTeams();
    const std::int32_t gems = Gems(), price = Teams().Tuning().team_create_cost().check_amount();
    // With a lost reply the backend has done the work but the game hears nothing. It must find out
    // that the team exists, report 0 and take the price once.
    SetBackend({.losesRepliesOf = "/Social/Team/Create"});
    EXPECT_EQ(Finish(Teams().CreateTeam({"Night Owls", "Moon"})), 0);
    EXPECT_EQ(Gems(), gems - price);
    SetBackend({.losesRepliesOf = "/Social/Team/Leave"});
    EXPECT_TRUE(Finish(Teams().LeaveTeam()));
    EXPECT_FALSE(Teams().MyTeam());

    Peer bob(Backend(), "Bob"), eve(Backend(), "Eve");
    const std::int64_t open = Found(bob, "Early Larks"), asked = Found(eve, "Herons", true);
    // A lost request never takes effect, so joining has to fail here. The same call with only its
    // reply lost must succeed, as an application for the one team and as membership in the other.
    SetBackend({.losesRequestsOf = "/Social/Team/Join"});
    EXPECT_FALSE(Finish(Teams().JoinTeam({.teamId = asked}, "search")));
    SetBackend({.losesRepliesOf = "/Social/Team/Join"});
    EXPECT_TRUE(Finish(Teams().JoinTeam({.teamId = asked}, "search")));
    EXPECT_TRUE(Finish(Teams().GetTeamSummary(asked))->isAwaiting);
    EXPECT_TRUE(Finish(Teams().JoinTeam({.teamId = open}, "search")));
    EXPECT_EQ(Teams().MyTeam()->teamId, open);
    SetBackend({});
    Finish(Teams().LeaveTeam());

    // Losing the replies of every team call also spoils the asking afterwards. The creation then
    // counts as failed and costs nothing for now; the price is taken when a later refresh shows
    // the team, which makes two prices in all.
    SetBackend({.losesRepliesOf = "/Social/Team/"});  // so nobody can tell
    EXPECT_NE(Finish(Teams().CreateTeam({"Night Owls", "Moon"})), 0);
    EXPECT_EQ(Gems(), gems - price);
    SetBackend({});
    Finish(Teams().Service().RefreshMyTeam());
    EXPECT_TRUE(Teams().MyTeam());
    EXPECT_EQ(Gems(), gems - 2 * price);
}

TEST_F(TeamPlay, ATeamIsPaidForThoughAnEarlierRefreshStillShowsNone) {
    OpenWithTeams();
    const std::int32_t gems = Gems();
    // Set off before the team exists and not waited for, so its answer can still say that there is
    // no team. That must not spoil the payment.
    const auto refresh = Follow(Teams().Service().RefreshMyTeam());
    EXPECT_EQ(Finish(Teams().CreateTeam({"Night Owls", "Moon"})), 0);
    EXPECT_TRUE(refresh->has_value());
    EXPECT_EQ(Gems(), gems - Teams().Tuning().team_create_cost().check_amount());
}

TEST_F(TeamPlay, AskingRestsAfterItsLimitAlsoAcrossARestart) {
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    // A copy, so that the limits do not depend on the service living through the restart.
    const TeamRequestConfiguration limits = *Teams().Service().GetRequestConfiguration(Coins);
    // Uses up exactly the allowed number; each round checks first that asking is still open.
    for (int sent = 0; sent < limits.receiverLimitCount; ++sent) {
        ASSERT_TRUE(Teams().CanSendRequest(Coins));
        ASSERT_TRUE(Finish(Teams().PostTeamRequest(Coins)).successful);
    }
    EXPECT_FALSE(Teams().CanSendRequest(Coins));
    Restart();
    EXPECT_FALSE(Teams().CanSendRequest(Coins));
    PassTime(std::chrono::seconds(limits.receiverLimitFreq));
    EXPECT_TRUE(Teams().CanSendRequest(Coins));
}

TEST_F(TeamPlay, AnApplicantIsNotTurnedAwayForATeamHeHasLeft) {
    OpenWithTeams();
    ASSERT_EQ(Finish(Teams().CreateTeam({"Night Owls", "Moon", TeamJoinPolicy::TeamPolicyApproval})), 0);
    Peer bob(Backend(), "Bob");
    Found(bob, "Early Larks");
    // Puts a profile into the cache that shows Bob in a team. It is out of date as soon as he
    // leaves, and his application must not be judged by it.
    EXPECT_GT(Finish(Profiles().LoadPlayerProfiles({bob.Id()})).at(bob.Id())->guildId, 0);

    bob.Post("Team/Leave");
    bob.Post("Team/Join", {{"TeamId", Teams().MyTeam()->teamId}});
    WaitUntil([&] { return Profiles().GetCachedProfile(bob.Id())->guildId == 0; });
    EXPECT_TRUE(Finish(Teams().Service().RefreshMyTeam()));
    EXPECT_EQ(Teams().MyTeam()->pendingRequests.size(), 1);
}

TEST_F(TeamPlay, WhoLeavesAndReturnsWhileChatIsDownGetsBackIntoTheRoom) {
    AllowError("");  // every connection complains
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    const std::int64_t team = Found(bob, "Night Owls");
    Join(team);
    StopBackend();
    WaitUntil([] { return !ServiceLocator::Chat->Service().IsConnected(); });
    Step(0.5);  // the first attempt fails
    StartBackend();
    ASSERT_TRUE(Finish(Teams().LeaveTeam()));
    Join(team);
    // If the chat were connected again already, leaving and returning would not have happened
    // during the break and the test would show nothing.
    ASSERT_FALSE(ServiceLocator::Chat->Service().IsConnected());

    // Written while the chat is down. It can show up only if the game goes back into the room
    // after reconnecting.
    TeamChat()->SendUserMessage("back");
    Step(10.5);
    WaitUntil([] { return ChatTexts().size() == 1; });
}

TEST_F(TeamPlay, WhatTheTeamDidWhileTheLineWasBrokenShowsOnceItIsBack) {
    AllowError("");  // every connection complains
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    const auto whileTheLineIsBroken = [&](const std::function<void()>& act) {
        StopBackend();
        WaitUntil([] { return !ServiceLocator::Chat->Service().IsConnected(); });
        Step(0.5);  // the first attempt fails
        // With the backend gone the refresh must fail, so the game knows nothing of what act does
        // next.
        EXPECT_FALSE(Finish(Teams().Service().RefreshMyTeam()));
        StartBackend();
        act();
        // The act has to be over before the chat returns, or its news could arrive in the ordinary
        // way. A failed ASSERT leaves only this lambda, not the test.
        ASSERT_FALSE(ServiceLocator::Chat->Service().IsConnected());
        WaitUntil([] { return ServiceLocator::Chat->Service().IsConnected(); });
        Step(1);
    };
    whileTheLineIsBroken([&] { bob.Post("Team/CreateRequest", {{"RequestType", Coins}}); });
    EXPECT_EQ(Teams().MyTeam()->GetMember(bob.Id())->outstandingRequests.size(), 1);
    whileTheLineIsBroken([&] { bob.Post("Team/KickPlayer", {{"PlayerId", ActivePlayer().Id()}}); });
    EXPECT_FALSE(Teams().MyTeam());
}

// A name must not be cut at its first number sign: that would leave "We are " of "We are #1" and
// nothing at all of "#owl".
TEST_F(TeamPlay, NamesWithANumberSignAreShownWhole) {
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "We are #1"));
    EXPECT_EQ(Teams().MyTeam()->TeamNameWithoutSuffix(), "We are #1");
    EXPECT_EQ(Finish(Teams().Search("are #1")).value().at(0).TeamNameWithoutSuffix(), "We are #1");
    EXPECT_TRUE(Finish(Profiles().UpdateScreenName("#owl")).successful);
    EXPECT_EQ(Profiles().Me()->ScreenNameWithoutSuffix(), "#owl");
}

TEST_F(TeamPlay, ChatComesBackAfterTheBackendWithEveryMessageOnce) {
    AllowError("");
    const LogRecorder log;
    OpenWithTeams();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    bob.Say("before");
    WaitUntil([] { return ChatTexts().size() == 1; });

    StopBackend();
    WaitUntil([] { return !ServiceLocator::Chat->Service().IsConnected(); });
    TeamChat()->SendUserMessage("meanwhile");
    // A refresh that fails says nothing about membership, so the team must still be there
    // afterwards.
    EXPECT_FALSE(Finish(Teams().Service().RefreshMyTeam()));
    Step(3);
    EXPECT_TRUE(Teams().MyTeam());

    StartBackend();
    bob.Disconnect();
    // Bob returns ahead of the game and hears his own line first, so "first back" comes before the
    // "meanwhile" that is still waiting to be sent.
    bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"]);
    bob.Say("first back");
    bob.Hear("NewMessage", {{"Text", "first back"}});
    Step(30);  // the longest pause of any device after one failure
    EXPECT_TRUE(ServiceLocator::Chat->Service().IsConnected());
    // Waits for at least three, so that a message delivered twice reaches the exact comparison
    // below and fails there.
    WaitUntil([] { return ChatTexts().size() >= 3; });
    bob.Hear("NewMessage", {{"Text", "meanwhile"}});
    EXPECT_EQ(ChatTexts(), (std::vector<std::string>{"before", "first back", "meanwhile"}));

    Restart();
    WaitUntil([] { return TeamChat() != nullptr; });
    EXPECT_EQ(Teams().MyTeam()->TeamNameWithoutSuffix(), "Night Owls");
    EXPECT_EQ(ChatTexts().size(), 3);
    ExpectNoSecretIn(log);
}
