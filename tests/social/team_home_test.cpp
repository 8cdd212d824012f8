/*
 * Plays the life of a team in the running game: founding, searching, asking to join, letting in,
 * handing over, removing and leaving. The player uses the screens behind teamButton, while other
 * players are Peers that post to the same backend; their doings reach the open screens as news, or
 * when a tab is opened or the team refreshed. Tests compare the rows and dialogs with what Teams()
 * holds. Several make the backend lose requests or replies, or slow them down through
 * HttpRequestManager::AddedLatency, to see that the screens take back what did not happen and show
 * what happened late. That latency is shared by the whole program, so each test that sets it also
 * puts it back.
 */
#include <QScopeGuard>

#include "play/belongings.h"
#include "runtime/network/http_request_manager.h"
#include "schema/content/global_tuning.pb.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/profile/profile_picture_upload.h"
#include "social/social_screens_test.h"
#include "social/team_home/player_details_dialog.h"
#include "social/team_home/team_dialog.h"
#include "social/team_home/team_info_dialog.h"
#include "ui/phone_keyboard.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

// Each test opens the village first and makes its Peers afterwards. The rows of people and teams
// are mostly found by the name in them, since their order changes as players come, go and are
// promoted.
class TeamHome : public SocialScreensTest {
protected:
    // Returns a moment after the tap, which need not be when the answer is there. A test that
    // slows the replies has to wait for the rows itself.
    void Search(std::string_view term) {
        Type("searchField", term);
        Keyboard().Rise();
        Tap("searchButton");
        Step(0.1);
        EXPECT_FALSE(Keyboard().isInputPanelVisible()) << "it covers what was found";
    }

    void WaitForRows(std::string_view list, int count) {
        // The list must be visible as well, because a list on a hidden tab may have the right
        // number of rows too early.
        WaitUntil([&] { return IsOnScreen(list) && CountRows(list) == count; });
    }

    // For steps that ask first, such as leaving, removing a member or handing the team over. The
    // short step lets the answer take effect before the test goes on.
    void Confirm() {
        TapOnceThere("confirmButton");
        Step(0.1);
    }

    // Taken from the game's tuning, so that a change of price doesn't break the tests.
    int PriceOfATeam() { return ActivePlayer().Tuning().teams().team_create_cost().check_amount(); }

    // The player leads a team that others must ask to join.
    std::int64_t Lead() {
        // Finish() waits for the reply, so MyTeam() is there for the next line. The id is what the
        // Peers need to ask to join.
        Finish(
            Teams().CreateTeam({"Night Owls", "Moon", Services::Social::TeamJoinPolicy::TeamPolicyApproval}));
        return Teams().MyTeam()->teamId;
    }
};

TEST_F(TeamHome, AFounderLetsAPlayerInHandsOverAndLeaves) {
    OpenVillage();
    TapOnceThere("teamButton");
    Tap("MyTeamTab");
    Picture("TeamNone");
    Tap("createTeamButton");
    // Names are measured without the spaces around them: three blanks count as no name, 37 letters
    // are one too many, and " Owl " has three letters though five characters were typed.
    for (const auto& [name, refusal] : {std::pair<std::string, std::string>{"   ", "needs a name"},
                                        {std::string(37, 'a'), "at most 36"},
                                        {" Owl ", "at least 4"}}) {
        Type("nameField", name);
        Tap("createButton");
        EXPECT_TRUE(Shows(refusal)) << name;
    }
    // Turns off joining at once, so that Bob's Team/Join below becomes a request with a badge
    // instead of a second member.
    Tap("autoJoinToggle");
    Tap("emblemButton");
    // Oak is confirmed with the button, Fern is picked and then left with PressBack(). The team
    // must end up with Oak, so going back gives up the choice.
    Tap("OakEmblem");
    Picture("TeamEmblems");
    Tap("okButton");
    Tap("emblemButton");
    Tap("FernEmblem");
    PressBack();
    Picture("TeamCreate");
    Type("nameField", " Night Owls ");
    Tap("createButton");
    WaitFor("writeButton");
    EXPECT_EQ(Gems(), 1000 - PriceOfATeam());
    EXPECT_EQ(Teams().MyTeam()->emblem, "Oak");

    Peer bob(Backend(), "Bob");
    // Finds the team by part of its name and in small letters; at(0) throws if the search brings
    // nothing.
    const Json found = bob.Post("Team/Search", {{"SearchTerm", "night owl"}, {"Count", 10}})["Results"].at(0);
    bob.Post("Team/Join", {{"TeamId", found["TeamId"]}});
    WaitUntil([&] { return Read("requestsBadge") == "1"; });
    Tap("RequestsTab");
    TapOnceThere("acceptButton");
    EXPECT_TRUE(Shows("Approved"));
    WaitUntil([] { return Teams().MyTeam()->roster.size() == 2; });
    // The request is settled, but its row stays to show what was decided.
    EXPECT_EQ(CountRows("applicants"), 1);
    Picture("TeamRequests");

    Tap("MyTeamTab");
    WaitForRows("roster", 2);
    // Bob belongs to the team but hasn't entered its room, and it is the room that tells who is
    // online. The badge appears once he joins it below.
    EXPECT_FALSE(IsOnScreen("onlineBadge", RowWith("roster", "Bob")));
    bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"]);
    WaitUntil([&] { return IsOnScreen("onlineBadge", RowWith("roster", "Bob")); });

    Tap("infoButton");
    Picture("TeamInfoOfficer");
    // A leader with other members can't just go. The dialog has to say so instead of asking for
    // confirmation.
    Tap("leaveButton");
    EXPECT_TRUE(Shows("Make another member the leader of Night Owls"));
    Tap("okButton");
    Tap("editRosterButton");
    Tap(RowWith("roster", "Bob"));
    Picture("TeamMember");
    Tap("makeLeaderButton");
    Confirm();
    // The first row belongs to the leader, so Bob's move to the top shows that the handover has
    // arrived.
    WaitUntil([&] { return IsOnScreen("roster") && Shows("Bob", Row("roster", 0)); });
    Picture("TeamRosterOfficer");

    // The former leader must lose the right to edit the team right away, yet is free to leave now.
    Tap("infoButton");
    EXPECT_FALSE(IsOnScreen("editTeamButton"));
    PressBack();
    Tap(RowWith("roster", "Bob"));
    EXPECT_EQ(TopDialog(), "PlayerDetailsDialog") << "an officer has no power over the leader";
    Tap("okButton");
    Tap("infoButton");
    Tap("leaveButton");
    Confirm();
    WaitFor("searchField");
    EXPECT_FALSE(IsOnScreen("ChatTab"));
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(TeamHome, AnApplicantsScreenFollowsApprovalAndRemoval) {
    ExpectError("GOT KICKED!");
    OpenVillage();
    Peer bob(Backend(), "Bob");
    // The team asks for approval, so the player's tap leads to waiting and not to the chat.
    Found(bob, "Night Owls", true);
    TapOnceThere("teamButton");
    WaitUntil([&] { return CountRows("teams") > 1; });
    Picture("TeamSearch");
    // Spaces around the term don't count: " ow " has two letters and is refused, while " owl " has
    // three and finds the team.
    for (const auto& [term, answer] : {std::pair{"  ", "name first"},
                                       {" ow ", "at least 3"},
                                       {"dragons", "No teams found"},
                                       {" owl ", "Night Owls"}}) {
        Search(term);
        EXPECT_TRUE(Shows(answer)) << term;
    }
    Tap("joinButton", RowWith("teams", "Night Owls"));
    EXPECT_TRUE(Shows("Waiting"));
    Step(0.1);
    Peer eve(Backend(), "Eve");
    Found(eve, "Lone Owls", true);
    Search("lone owls");
    Tap("joinButton");
    Step(0.1);
    // Eve was alone in her team, so it ends with her. Coming back to the search has to drop the
    // row of a team that the player was still waiting for.
    eve.Post("Team/Leave");
    Tap("MyTeamTab");
    Tap("SearchTab");
    WaitUntil([&] { return CountRows("teams") == 0; });

    Search("night owls");
    EXPECT_EQ(Read("teams"), "Night Owls | 1/25 members | Waiting…");
    // Bob declines. The row must offer to join again, and a second request has to be possible.
    bob.Post("Team/IgnoreInvites", {{"PlayerIds", {ActivePlayer().Id()}}});
    WaitFor("joinButton");
    Tap("joinButton");
    EXPECT_TRUE(Shows("Waiting"));
    Step(0.1);

    // The approval must take the player to the chat by itself, without a tap.
    bob.Post("Team/ApproveInvite", {{"PlayerId", ActivePlayer().Id()}});
    WaitFor("writeButton");
    Tap("SearchTab");
    Search("owls");
    Tap("ChatTab");
    TapOnceThere("writeButton");
    EXPECT_TRUE(Find("textField")->hasActiveFocus()) << "the hidden search kept it";
    PressBack();
    // A plain member decides on no requests and so gets no tab for them.
    EXPECT_FALSE(IsOnScreen("RequestsTab"));
    EXPECT_FALSE(IsOnScreen("EventTab")) << "events haven't opened yet";
    Tap("MyTeamTab");
    WaitForRows("roster", 2);
    Tap(RowWith("roster", "Bob"));
    EXPECT_EQ(TopDialog(), "PlayerDetailsDialog");
    Picture("PlayerDetails");
    Tap("okButton");

    Tap("infoButton");
    EXPECT_EQ(TopDialog(), "TeamInfoDialog");
    // Happens while the team's info lies on top. Once the message is confirmed, the info must be
    // gone too and the search be back, as the next lines check.
    bob.Post("Team/KickPlayer", {{"PlayerId", ActivePlayer().Id()}});
    WaitForText("You are no longer with Night Owls");
    Tap("okButton");
    EXPECT_TRUE(IsOnScreen("searchField"));
    WaitUntil([] { return !TeamChat(); });
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(TeamHome, AnOpenTeamIsJoinedAtOnceFromItsRowOrItsInfo) {
    // The earliest wave at which the events tab is there; the other tests stay at wave 20 and
    // don't see it.
    constexpr std::int32_t FirstWaveWithEvents = 23;
    OpenVillage(FirstWaveWithEvents);
    TapOnceThere("teamButton");
    TapOnceThere("joinButton");
    WaitFor("writeButton");
    EXPECT_TRUE(Shows("Welcome to"));
    Tap("MyTeamTab");
    WaitForRows("roster", Teams().MyTeam()->roster.size());
    Step(2);
    Picture("TeamRoster");
    EXPECT_TRUE(Shows("Leader", Row("roster", 0)));
    // Starts at the highest number so that the first member passes. std::exchange hands out the
    // score of the row before and keeps the present one, so scores may only stay equal or fall.
    // Rows with a role, such as the leader's, stand apart from this order and are skipped.
    int previous = std::numeric_limits<int>::max();
    for (int index = 0; index < CountRows("roster"); ++index) {
        QQuickItem* row = Row("roster", index);
        if (row->property("roleText") != "") continue;
        const int score = row->property("progressionScore").toInt();
        EXPECT_LE(score, std::exchange(previous, score));
    }

    Tap("EventTab");
    EXPECT_TRUE(IsOnScreen("eventTime") || IsOnScreen("eventWait"));
    Picture("TeamHomeEvent");

    // Leaves behind the dialog's back. It still has to return to the search and take the events
    // tab away.
    Finish(Teams().LeaveTeam());
    WaitFor("joinButton");
    EXPECT_FALSE(IsOnScreen("EventTab"));
    Tap(Row("teams", 1));
    Picture("TeamInfo");
    Tap("joinButton");
    WaitFor("writeButton");
    // A single step back must close everything, so the info dialog has to have closed itself when
    // the player got in.
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(TeamHome, ShowsTeammatesAsTheyAreNow) {
    OpenVillage();
    Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    bob.Say("I have a new name, do you like it?");
    // Changes the name, the level and the score on the backend. The screens are expected to fetch
    // them when they are opened, not to show what they remember.
    const auto become = [&](const char* name, int level) {
        bob.Post("UpdateScreenName", {{"NewScreenName", name}});
        bob.Post("UpdateMeta", {{"Level", level}, {"ProgressionScore", level}});
    };
    TapOnceThere("teamButton");
    WaitForText("Bob");
    // Closed before the first change and opened after it, so that the chat has an old name to
    // replace.
    PressBack();

    become("Robert", 7);
    TapOnceThere("teamButton");
    WaitUntil([&] { return Shows("Robert", Find("chat")); });
    // The chat has just shown "Robert". The roster must ask anew and not take over that name; the
    // details do the same with "Bertha", and hand it back to the roster beneath.
    become("Roberta", 8);
    Tap("MyTeamTab");
    WaitUntil([&] { return IsOnScreen("roster") && Shows("Roberta", Find("roster")); });
    EXPECT_TRUE(Shows("Level 8", RowWith("roster", "Roberta")));
    become("Bertha", 9);
    Tap(RowWith("roster", "Roberta"));
    WaitUntil([&] { return Read("screenName") == "Bertha"; });
    EXPECT_FALSE(IsOnScreen("lastSeen")) << "she is here";
    PressBack();
    WaitUntil([&] { return Shows("Bertha", Find("roster")); });
    EXPECT_TRUE(Shows("Level 9", RowWith("roster", "Bertha")));
    bob.Disconnect();
    WaitUntil([&] { return !IsOnScreen("onlineBadge", RowWith("roster", "Bertha")); });
    Tap(RowWith("roster", "Bertha"));
    EXPECT_TRUE(Shows("Last seen"));
    PressBack();

    ActivePlayer().GrantResource(KnownETs::ScoreCurrency, 4321, GameTime::Now(), GrantContextType::Event);
    // Bob founded the team and stands in row 0, so row 1 is the player. The stars granted a line
    // earlier have to show at once.
    Tap(Row("roster", 1));
    EXPECT_TRUE(Shows(Format::Number(ShownProfile::MyScore()).toStdString())) << "their own stars, too";
}

TEST_F(TeamHome, ALeaderEditsDeclinesAndRemoves) {
    OpenVillage();
    const std::int64_t teamId = Lead();
    Peer bob(Backend(), "Bob"), eve(Backend(), "Eve");
    for (Peer* peer : {&bob, &eve}) peer->Post("Team/Join", {{"TeamId", teamId}});
    // The button's text holds the number of requests, before or after the rest of it.
    WaitUntil([&] { return Read("teamButton").ends_with("2") || Read("teamButton").starts_with("2"); });
    Picture("VillageWithTeam");
    Tap("teamButton");
    Tap("RequestsTab");
    WaitForRows("applicants", 2);
    Tap("declineButton", RowWith("applicants", "Eve"));
    WaitUntil([] { return Teams().MyTeam()->pendingRequests.size() == 1; });
    Tap("acceptButton", RowWith("applicants", "Bob"));
    // The request leaves the team's list as soon as it is accepted.
    Step(0.1);
    EXPECT_TRUE(Teams().MyTeam()->pendingRequests.empty());

    Peer ann(Backend(), "Ann");  // while the tab is open
    ann.Post("Team/Join", {{"TeamId", teamId}});
    // Bob and Eve have been answered but keep their rows while the tab is open, so Ann's is the
    // third. The badge counts open requests and therefore shows 1.
    WaitForRows("applicants", 3);
    EXPECT_EQ(Read("requestsBadge"), "1");
    EXPECT_TRUE(Shows("Approved", RowWith("applicants", "Bob")));
    EXPECT_FALSE(IsOnScreen("acceptButton", RowWith("applicants", "Eve")));
    // Eve was declined and asks again. Her old row has to become answerable once more.
    eve.Post("Team/Join", {{"TeamId", teamId}});
    WaitUntil([&] { return IsOnScreen("acceptButton", RowWith("applicants", "Eve")); });
    Tap("SearchTab");
    Search("night owls");
    WaitForRows("teams", 1);
    // Ann isn't a member yet, so this takes back her request. The refresh brings news of the
    // player's own team while the search is showing.
    ann.Post("Team/Leave");
    Finish(Teams().Service().RefreshMyTeam());
    EXPECT_EQ(CountRows("teams"), 1) << "news of the team leave the results alone";

    Tap("MyTeamTab");
    WaitForRows("roster", 2);
    Tap(RowWith("roster", "Bob"));
    Tap("kickButton");
    Confirm();
    WaitForRows("roster", 1);

    Tap("infoButton");
    // The dialog comes filled in, and only the name is changed. The policy checked at the end must
    // survive the saving.
    Tap("editTeamButton");
    EXPECT_EQ(Read("nameField"), "Night Owls");
    Type("nameField", "Early Birds");
    Tap("saveButton");
    WaitFor("writeButton");
    EXPECT_TRUE(Shows("Early Birds"));
    EXPECT_EQ(Teams().MyTeam()->joinPolicy, Services::Social::TeamJoinPolicy::TeamPolicyApproval);
}

TEST_F(TeamHome, WhatTheServiceDoesNotTakeLeavesNoMarkAndNoLoadingScreen) {
    AllowError("");  // the transport says it in many ways
    OpenVillage();
    SetBackend({.losesRequestsOf = "/Social/Team/Create"});
    TapOnceThere("teamButton");
    Tap("MyTeamTab");
    Tap("createTeamButton");
    Type("nameField", "Night Owls");
    Tap("createButton");
    WaitForText("Your team isn't there yet");
    Tap("okButton");
    WaitFor("createButton");
    EXPECT_EQ(Gems(), 1000);
    PressBack();

    // Replaces the fault set before, so founding works again when Lead() is called two lines
    // below.
    SetBackend({.losesRequestsOf = "/Social/Team/ApproveInvite"});
    Peer bob(Backend(), "Bob");
    bob.Post("Team/Join", {{"TeamId", Lead()}});
    WaitFor("requestsBadge");
    Tap("RequestsTab");
    TapOnceThere("acceptButton");
    // The screen shows the decision before the backend has answered. When the request turns out to
    // be lost, the mark has to go and the applicant be open again.
    EXPECT_TRUE(Shows("Approved"));
    EXPECT_FALSE(IsOnScreen("declineButton"));
    WaitForText("Your changes aren't saved yet");
    Tap("okButton");
    EXPECT_FALSE(Shows("Approved"));
    EXPECT_EQ(CountRows("applicants"), 1);

    // This time the question was confirmed, but nothing reached the backend. The info dialog has
    // to stay, so that leaving can be tried again.
    SetBackend({.losesRequestsOf = "/Social/Team/Leave"});
    Tap("MyTeamTab");
    Tap("infoButton");
    Tap("leaveButton");
    Confirm();
    WaitForText("You are still with Night Owls");
    Tap("okButton");
    EXPECT_TRUE(IsOnScreen("leaveButton"));
}

TEST_F(TeamHome, AnOfficerHearsWhoIsNoLongerAsking) {
    AllowError("Failed to load");
    OpenVillage();
    const std::int64_t teamId = Lead();
    Peer officer(Backend(), "Olga"), bob(Backend(), "Bob"), eve(Backend(), "Eve"), ann(Backend(), "Ann");
    for (Peer* peer : {&officer, &bob, &eve, &ann}) peer->Post("Team/Join", {{"TeamId", teamId}});
    // ASSERT, because without Olga in the team the next line would change no row and the test
    // would mean nothing.
    ASSERT_TRUE(Finish(Teams().ApproveJoinRequest({officer.Id()})));
    // Gives Olga the rank straight in the database; she needs it to let Eve in below.
    BackendDatabase().Run("UPDATE team_members SET Role = 1 WHERE PlayerId = ?", officer.Id());
    TapOnceThere("teamButton");
    Tap("RequestsTab");
    WaitForRows("applicants", 3);

    // By founding a team of his own Bob gives up his request, while his row is still on the
    // player's screen. Accepting it then has to explain itself and remove the row, which leaves
    // two.
    Found(bob, "Early Larks");
    Tap("acceptButton", RowWith("applicants", "Bob"));
    WaitForText("Bob is no longer asking to join");
    Picture("TeamRequestGone");
    Tap("okButton");
    EXPECT_EQ(CountRows("applicants"), 2);

    // Olga is quicker and lets Eve in, so the player's refusal comes too late.
    officer.Post("Team/ApproveInvite", {{"PlayerId", eve.Id()}});
    Tap("declineButton", RowWith("applicants", "Eve"));
    WaitForText("Eve is no longer asking to join");
    Tap("okButton");

    // The refusal arrives and just the answer is lost. What the player wanted has happened, so the
    // mark must stay and no message appear. Ann's is the last row with this button, so it needs no
    // name.
    SetBackend({.losesRepliesOf = "/Social/Team/IgnoreInvites"});
    Tap("declineButton");
    Step(2);
    EXPECT_TRUE(Shows("Declined", RowWith("applicants", "Ann")));
    EXPECT_EQ(TopDialog(), "TeamDialog") << "nothing has failed";
}

TEST_F(TeamHome, AnswersTheLatestQuestionAndKeepsNobodyOnADeadLine) {
    AllowError("");
    OpenVillage();
    Peer bob(Backend(), "Bob"), eve(Backend(), "Eve");
    Found(bob, "Night Owls");
    Found(eve, "Dragon Club");
    TapOnceThere("teamButton");
    WaitsForReplies = false;
    // Puts the latency back even if the test ends early.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    // The first answer takes three seconds and the second comes at once, so "dragon" is answered
    // after "owls". The four seconds below let the late answer arrive, and it must not replace the
    // newer one.
    for (const auto& [term, latency] : {std::pair{"dragon", 3s}, {"owls", 0s}}) {
        HttpRequestManager::AddedLatency = latency;
        Search(term);
        Step(0.5);
    }
    Step(4);
    WaitForRows("teams", 1);
    EXPECT_TRUE(Shows("Night Owls", Row("teams", 0)));

    SetBackend({.isDown = true});
    HttpRequestManager::AddedLatency = 30s;  // for each of its attempts
    Tap("joinButton");
    Step(1);
    // The list makes way while the player is joining. The wait has to end in a message within
    // about forty seconds, although a single attempt already takes thirty.
    EXPECT_FALSE(IsOnScreen("teams"));
    Step(40);
    EXPECT_TRUE(Shows("You aren't with Night Owls yet"));
    Tap("okButton");
    Search("owls");
    // A search may go through several slow attempts before it gives up, hence the long step.
    Step(130);
    EXPECT_TRUE(Shows("couldn't look for teams"));
}

TEST_F(TeamHome, ATeamThatIsFoundedLateIsWelcomedAllTheSame) {
    OpenVillage();
    TapOnceThere("teamButton");
    Tap("MyTeamTab");
    Tap("createTeamButton");
    Type("nameField", "Night Owls");
    // The reply takes 35 seconds and the message has to be there after 31, so the screen gives up
    // waiting before the team arrives.
    HttpRequestManager::AddedLatency = 35s;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Tap("createButton");
    Step(31);
    EXPECT_TRUE(Shows("Your team isn't there yet"));
    // Lets the requests that follow go at full speed.
    HttpRequestManager::AddedLatency = 0s;
    WaitForText("Night Owls has been created");
    // The news of the late success must also take away the message that said the opposite.
    Step(1);
    EXPECT_FALSE(Shows("Your team isn't there yet"));
}

TEST_F(TeamHome, WhoIsLetInLateIsNotToldOtherwiseAnyMore) {
    OpenVillage();
    Peer bob(Backend(), "Bob");
    Found(bob, "Night Owls");
    TapOnceThere("teamButton");
    Search("owls");
    WaitForRows("teams", 1);
    // Tap() has to return while the request is under way, or the moment after 37 seconds would be
    // missed.
    WaitsForReplies = false;
    HttpRequestManager::AddedLatency = 40s;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Tap("joinButton");
    // Three seconds before the reply is due. The message is right at this point and has to
    // disappear once the team is there.
    Step(37);
    EXPECT_TRUE(Shows("You aren't with Night Owls yet"));
    WaitUntil([] { return Teams().MyTeam() != nullptr; });
    Step(1);
    EXPECT_FALSE(Shows("You aren't with Night Owls yet"));
}

TEST_F(TeamHome, WhoTriesToJoinSeesWhatCameOfIt) {
    AllowError("");
    OpenVillage();
    Peer bob(Backend(), "Bob"), eve(Backend(), "Eve");
    // Night Owls has to be asked, Early Owls is open to all, so both ways of joining are tried.
    Found(bob, "Night Owls", true);
    Found(eve, "Early Owls");
    TapOnceThere("teamButton");
    Search("owls");
    WaitForRows("teams", 2);

    SetBackend({.losesRequestsOf = "/Social/Team/Join"});
    Tap("joinButton", RowWith("teams", "Night Owls"));
    WaitForText("You aren't with Night Owls yet");
    Tap("okButton");
    EXPECT_TRUE(IsOnScreen("joinButton", RowWith("teams", "Night Owls"))) << "nobody has been asked";
    SetBackend({});
    // Asks from the info dialog this time, and the row in the list beneath has to know of it.
    Tap(RowWith("teams", "Night Owls"));
    Tap("joinButton");
    WaitUntil([&] { return !IsOnScreen("joinButton"); });
    PressBack();
    EXPECT_TRUE(Shows("Waiting", RowWith("teams", "Night Owls")));

    // The list isn't refreshed, so the row is still there to be tapped. The refusal then has to
    // take it away, which leaves one.
    eve.Post("Team/Leave");
    Tap("joinButton", RowWith("teams", "Early Owls"));
    WaitForText("Early Owls isn't there any more");
    Tap("okButton");
    EXPECT_EQ(CountRows("teams"), 1);
}

TEST_F(TeamHome, WhoCannotPayFoundsNoTeam) {
    OpenVillage();
    // One gem short of the price, the closest case that must still be refused.
    ActivePlayer().SetResourceValue(KnownETs::PremiumCurrency, PriceOfATeam() - 1, GameTime::Now(),
                                    GrantContextType::Admin);
    TapOnceThere("teamButton");
    Tap("MyTeamTab");
    Tap("createTeamButton");
    Type("nameField", "Night Owls");
    Tap("createButton");
    Step(0.1);
    EXPECT_EQ(TopDialog(), "GenericPackageDialog");
    EXPECT_FALSE(Teams().MyTeam());
    // Going back from the offer must lead to the form as it was, with the name still in it.
    PressBack();
    EXPECT_EQ(Read("nameField"), "Night Owls");
}

TEST_F(TeamHome, DoesNotOpenForATeamThatFailedToLoad) {
    ExpectError("Player had a guild, but we failed to load it");
    OpenVillage();
    WaitFor("teamButton");
    // The profile names a team while Teams() has none, as after a failed load. The button must
    // then open a message and not the team's dialog.
    Profiles().Me()->guildId = 7;
    Tap("teamButton");
    EXPECT_EQ(TopDialog(), "AlertDialog");
}

TEST_F(TeamHome, ShowsItsEmblemThoughTheRegistrationGotLost) {
    ExpectError("Failed to load");
    // Set before the village opens, because the registration is sent on the way there. The next
    // line but one mends the line again.
    SetBackend({.losesRequestsOf = "/Social/Team/Register"});
    OpenVillage();
    SetBackend({});
    EXPECT_FALSE(Teams().HasRegistered());
    Peer bob(Backend(), "Bob");
    // Found() gives its teams the emblem "Moon", which the button must show although the player
    // was never registered.
    Join(Found(bob, "Night Owls"));
    Step(1);
    EXPECT_EQ(Find("teamButton")->parentItem()->property("emblem").toString(), "Moon");
}

TEST_F(TeamHome, EveryScreenOpensAndClosesOffline) {
    UseSocialOffline();
    OpenVillage();
    EXPECT_FALSE(IsOnScreen("teamButton"));
    Tap("profileButton");
    Type("nameField", "Annabel");
    Tap("saveButton");
    WaitForText("didn't get through");
    Picture("EditProfileOffline");
    PressBack();

    // The village shows no button to tap without a backend, so the dialogs are opened directly.
    TeamDialog::Display();
    WaitForText("couldn't look for teams");
    Tap("MyTeamTab");
    Tap("createTeamButton");
    Tap("emblemButton");
    PressBack();
    Type("nameField", "Night Owls");
    Tap("createButton");
    WaitForText("Your team isn't there yet");
    Tap("okButton");
    WaitFor("createButton");
    EXPECT_EQ(Gems(), 1000);

    PlayerDetailsDialog::Display(Profiles().Me());
    TeamInfoDialog::Display(Services::Social::TeamSummary{.teamId = 7}, nullptr);
    EditScreenNameDialog::Display();
    SetCustomProfilePictureDialog::Display();
    // From the top down, the reverse of the order in which they were opened; the last two are
    // still there from above. Each tap closes one dialog and has to uncover the next.
    for (const char* dialog : {"SetCustomProfilePictureDialog", "EditScreenNameDialog", "TeamInfoDialog",
                               "PlayerDetailsDialog", "CreateEditTeamDialog", "TeamDialog"}) {
        Step(0.1);
        EXPECT_EQ(TopDialog(), dialog);
        Tap("closeButton");
    }
    EXPECT_EQ(TopDialog(), "");
}

}
