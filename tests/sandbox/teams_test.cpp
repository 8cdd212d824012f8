/*
 * Plays out the life of a team and its chat with several peers: requests go through Post, chat
 * through a room that a peer joins with the membership a reply gave her. What the server sends to
 * a peer collects until Hear picks a matching message or Unheard takes them all, so tests empty
 * the queue before they count. Time moves only through Pass, which lifts limits and lets requests
 * for help expire. The last tests start the host program as a process of its own, to see what
 * survives a kill and how it treats its settings file.
 */
#include <QProcess>
#include <random>

#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "runtime/configuration/settings.h"
#include "runtime/resources.h"
#include "sandbox/sandbox_test.h"

namespace Zedoza::Sandbox {

using namespace std::chrono_literals;

namespace {

Json Settings(const Json& changes = Json::object()) {
    Json settings = {{"TeamName", "Night Owls"}, {"Emblem", "Moon"}, {"MinLevel", 0}, {"JoinPolicy", 0}};
    // Replaces only the members that are named; a test states just what differs from the usual
    // team.
    settings.update(changes);
    return settings;
}

// Ann leads a team in which Bob is a member; both are in its room. Cat has no team.
class Teams : public SandboxTest {
protected:
    Teams() {
        const Json created = ann.Post("Team/Create", Settings());
        team = created["NewTeam"]["TeamId"];
        ann.JoinRoom(created["ChatRoom"]);
        // Joining the team and joining its room are two steps: the reply to the first carries the
        // membership that the second needs.
        bob.JoinRoom(bob.Post("Team/Join", {{"TeamId", team}})["ChatRoom"]);
        // Drops what Ann heard while the others arrived, so the tests can count from zero.
        ann.Unheard();
    }

    // Serves as the body of a request about a player and also as the entry expected in a list of
    // applicants.
    static Json Who(const Peer& peer) { return {{"PlayerId", peer.Id()}}; }
    // Null for a player without a team.
    static Json TeamOf(Peer& peer) { return peer.Post("Team/Refresh")["NewTeam"]; }
    static Json Ask(Peer& peer) { return peer.Post("Team/CreateRequest", {{"RequestType", "CoinRequest"}}); }

    Peer ann{*server}, bob{*server}, cat{*server};
    std::int64_t team = 0;
};

using Chat = Teams;

}

TEST_F(Teams, AreFoundJoinedHandedOverAndLeft) {
    // With this policy a join only files an application, which an officer or leader has to
    // approve.
    ann.Post("Team/Edit", Settings({{"JoinPolicy", 1}}));
    bob.Hear("NewMessage", {{"Subject", "Team"}});
    const auto search = [&] {
        return cat.Post("Team/Search", {{"SearchTerm", "OWL"}, {"Count", 10}})["Results"];
    };
    EXPECT_HAS(search().at(0), {"TeamId", team}, {"MemberCount", 2}, {"IsAwaiting", false});

    cat.Unheard();
    // The whole reply is compared: an applicant gets neither the team nor its room.
    EXPECT_EQ(cat.Post("Team/Join", {{"TeamId", team}}), (Json{{"Successful", true}, {"ErrorCode", 0}}));
    // Sending the same request again gets the same success as the first time, in case its reply
    // was lost. A new request to join is a second application and gives 15007.
    EXPECT_EQ(cat.Repeat()["ErrorCode"], 0);
    EXPECT_EQ(cat.Post("Team/Join", {{"TeamId", team}})["ErrorCode"], 15007);
    EXPECT_EQ(search()[0]["IsAwaiting"], true);
    ann.Hear("NewMessage", {{"Subject", "Team"}});
    EXPECT_EQ(TeamOf(ann)["PendingRequests"], Json::array({Who(cat)}));

    EXPECT_EQ(ann.Post("Team/ApproveInvite", Who(cat))["NewTeam"]["Roster"].size(), 3u);
    cat.Hear("NewMessage", {{"Subject", "Team"}});
    const Json start = cat.Init();
    EXPECT_HAS(start["CurrentPlayer"], {"GuildId", team}, {"GuildEmblem", "Moon"});
    EXPECT_TRUE(start["MyTeam"]["PendingRequests"].empty());
    EXPECT_EQ(cat.JoinRoom(start["Chat"]["Rooms"].at(0))["OtherPlayers"].size(), 3u);

    // A leader cannot leave while the team has other members; she first has to hand it over.
    EXPECT_EQ(ann.Post("Team/Leave")["ErrorCode"], 15005);
    ann.Post("Team/Abdicate", Who(bob));
    EXPECT_EQ(ann.Post("Team/Leave")["ErrorCode"], 0);
    ann.Hear("LeaveRoomResult");
    EXPECT_EQ(bob.Post("Team/KickPlayer", Who(cat))["NewTeam"]["Roster"].size(), 1u);
    cat.Hear("KickedFromRoom");
    EXPECT_TRUE(TeamOf(cat).is_null());

    bob.Post("Team/Leave");
    // The team ended with its last member.
    EXPECT_TRUE(search().empty());
}

TEST_F(Teams, RefuseWhatARoleOrARuleForbids) {
    Peer dan(*server);
    dan.Post("Team/Join", {{"TeamId", team}});
    ann.Post("Team/Abdicate", Who(dan));  // Ann is an officer now
    // Prepares two of the cases below: the level that Cat misses, and a change of name that makes
    // Dan's next one too early.
    dan.Post("Team/Edit", Settings({{"TeamName", "Day Owls"}, {"MinLevel", 5}}));
    struct Case {
        Peer& peer;
        const char* action;
        Json members;
        int errorCode;
    };
    // The cases share one team and run in order. The refusals change nothing, and the only
    // success, Ann removing Bob, stands last because the cases before it need him as a member.
    // 15012 is a matter of rank, while 15004 means that the person or team for the action is not
    // there: Cat has no team and has not applied, and nobody is player 104.
    for (const auto& [peer, action, members, errorCode] : std::vector<Case>{
             {bob, "KickPlayer", Who(ann), 15012},
             {bob, "ApproveInvite", Who(cat), 15012},
             {bob, "IgnoreInvites", {{"PlayerIds", {cat.Id()}}}, 15012},
             {ann, "KickPlayer", Who(dan), 15012},
             {ann, "Abdicate", Who(ann), 15012},
             {ann, "Edit", Settings(), 15012},
             {ann, "ApproveInvite", Who(cat), 15004},
             {cat, "KickPlayer", Who(bob), 15004},
             {dan, "KickPlayer", {{"PlayerId", 104}}, 15004},
             {dan, "Edit", Settings(), 15013},
             {bob, "Create", Settings(), 15001},
             {cat, "Join", {{"TeamId", team}, {"Level", 4}}, 15006},
             {cat, "Join", {{"TeamId", "five"}}, 1002},
             {cat, "Create", Settings({{"TeamName", " Owl "}}), 15008},
             {cat, "Create", Settings({{"TeamName", "O\n\n\nw"}}), 15008},
             {cat, "Create", Settings({{"TeamName", std::string(37, 'o')}}), 15009},
             {cat, "Create", Settings({{"TeamName", "Crap Owls"}}), 15010},
             {cat, "Create", Settings({{"Emblem", "../Moon"}}), 15011},
             {ann, "KickPlayer", Who(bob), 0},
         })
        EXPECT_EQ(peer.Post(Text("Team/", action), members)["ErrorCode"], errorCode) << action << members;
}

TEST_F(Teams, ForgetAnApplicantWhoJoinsElsewhereAndALeaderWhoDeletesHerAccount) {
    ann.Post("Team/Edit", Settings({{"JoinPolicy", 1}}));
    cat.Post("Team/Join", {{"TeamId", team}});
    // Founding a team of her own withdraws her application to Ann's.
    cat.Post("Team/Create", Settings());
    EXPECT_TRUE(TeamOf(ann)["PendingRequests"].empty());

    ann.PostTo("/Identity?Action=DeleteAccount");
    const Json roster = TeamOf(bob)["Roster"];
    EXPECT_EQ(roster.size(), 1u);
    // Bob was a plain member and takes over the lead as the only one left.
    EXPECT_HAS(roster[0], {"PlayerId", bob.Id()}, {"Role", 2});
}

TEST_F(Teams, SignTheRewardsOfHelp) {
    const auto isSigned = [&](const Json& reply, const char* payload, const std::string& id) {
        // The signature is the MD5 of five parts joined by dashes: the payload as sent, the shared
        // text from the settings, the request's id, the player who asked and the player who
        // helped. Their order matters.
        return reply["Signature"] == HashUtils::CreateMD5(Text(reply[payload].get<std::string>(), "-",
                                                               Zedoza::Settings::Current().helpIntegrityText,
                                                               "-", id, "-", ann.Id(), "-", bob.Id()));
    };
    const std::string id = Ask(ann)["NewRequest"]["UniqueId"];
    // A repeated request answers the one already made and does not open a second.
    EXPECT_EQ(ann.Repeat()["NewRequest"]["UniqueId"], id);
    const Json push = bob.Hear("NewMessage", {{"Subject", "TeamRequest"}, {"SentBy", ann.Id()}});
    EXPECT_EQ(ParseJson(push["GameMetaData"].get<std::string>())["UniqueId"], id);

    const Json help = {{"RequestId", id}}, claim = {{"RequestId", id}, {"ClickingPlayer", bob.Id()}};
    // Nothing can be claimed before somebody has helped, and neither the asker herself nor a
    // player outside the team can help.
    EXPECT_EQ(ann.Post("Team/ClaimRequest", claim)["Successful"], false);
    for (Peer* peer : {&ann, &cat}) EXPECT_EQ(peer->Post("Team/ClickRequest", help)["Successful"], false);
    bob.Post("Team/ClickRequest", help);
    // A second click counts nothing more but is answered with the signature again, in case the
    // first reply was lost.
    const Json again = bob.Post("Team/ClickRequest", help);
    EXPECT_TRUE(isSigned(again, "ClickPayload", id));
    EXPECT_EQ(again["NewRequest"]["Clickers"].size(), 1u);
    EXPECT_EQ(ann.Unheard().size(), 1u);

    // Only the player who asked can claim, not the helper.
    EXPECT_EQ(bob.Post("Team/ClaimRequest", claim)["Successful"], false);
    EXPECT_TRUE(isSigned(ann.Post("Team/ClaimRequest", claim), "Payload", id));
    EXPECT_EQ(TeamOf(bob)["Roster"][0]["OutstandingRequests"][0]["Clickers"][0]["Claimed"], true);

    // With these two, three requests are open, and a fourth is refused.
    Ask(ann);
    const Json last = Ask(ann)["NewRequest"];
    EXPECT_EQ(Ask(ann)["Successful"], false);
    EXPECT_EQ(TeamOf(bob)["Roster"][0]["OutstandingRequests"].size(), 3u);
    Pass(25h);
    // After 25 hours all three have expired. Bob still sees the one he helped with, Ann sees all
    // of hers.
    EXPECT_EQ(TeamOf(bob)["Roster"][0]["OutstandingRequests"].size(), 1u) << "the one that he helped with";
    EXPECT_EQ(TeamOf(ann)["Roster"][0]["OutstandingRequests"].size(), 3u);
    EXPECT_EQ(bob.Post("Team/ClickRequest", {{"RequestId", last["UniqueId"]}})["Successful"], false);
    // Expired requests no longer count towards the three.
    EXPECT_EQ(Ask(ann)["Successful"], true);
}

TEST_F(Teams, AskHelpAndChangeNamesAfterAClockThatWasAheadAndCanClaimWhatWasGivenThen) {
    Pass(std::chrono::weeks(4));
    // Five changes at one moment use up what a day allows. The team's name and the requests for
    // help are likewise taken to their limits while the clock is ahead.
    for (int times = 0; times < 5; ++times)
        bob.Post("UpdateScreenName", {{"NewScreenName", Text("Bob", times)}});
    ann.Post("Team/Edit", Settings({{"TeamName", "Day Owls"}}));
    const std::string id = Ask(ann)["NewRequest"]["UniqueId"];
    while (Ask(ann)["Successful"]) continue;
    bob.Post("Team/ClickRequest", {{"RequestId", id}});

    // All that was stored so far now lies four weeks in the future. Unless the server corrects for
    // this, the limits would hold for those weeks.
    Pass(std::chrono::weeks(-4));
    ann.Init();
    EXPECT_EQ(Ask(ann)["Successful"], true);
    // A small step back as well: the latest request now lies five seconds ahead.
    Pass(-5s);
    ann.Init();
    EXPECT_EQ(ann.Post("Team/Edit", Settings())["ErrorCode"], 0);
    EXPECT_EQ(bob.Post("UpdateScreenName", {{"NewScreenName", "Bob"}})["ErrorCode"], 0);
    const Json asked = TeamOf(ann)["Roster"][0]["OutstandingRequests"];
    // Three requests from the time ahead and the new one. The old ones count as expired, although
    // their own time has not come yet, and so leave room to ask.
    EXPECT_EQ(asked.size(), 4u);
    EXPECT_LT(asked[0]["ExpiresOn"], now);
    EXPECT_GT(asked[3]["ExpiresOn"], now);
    // Expired or not, the help that was given can still be claimed.
    EXPECT_EQ(ann.Post("Team/ClaimRequest", {{"RequestId", id}, {"ClickingPlayer", bob.Id()}})["Successful"],
              true);
}

TEST_F(Teams, OfBotsWelcomeAndHelpALonePlayer) {
    const Json offered = cat.Post("Team/Recommend", {{"Level", 0}, {"Count", 10}})["Results"];
    // An assertion, because the first and the last offer are used below.
    ASSERT_EQ(offered.size(), 5u);
    const Json joined = cat.Post("Team/Join", {{"TeamId", offered.back()["TeamId"]}, {"Level", 1}});
    EXPECT_FALSE(cat.JoinRoom(joined["ChatRoom"])["History"].empty());
    Ask(cat);
    Pass(150s);
    const auto countHelpers = [](const Json& team) {
        // The last in the roster is the newest member, here Cat.
        return team["Roster"].back()["OutstandingRequests"][0]["Clickers"].size();
    };
    EXPECT_EQ(countHelpers(cat.Init()["MyTeam"]), 2u);

    cat.Post("Team/Leave");
    cat.Post("Team/Join", {{"TeamId", offered.front()["TeamId"]}, {"Level", 1}});
    // Her request moves with her and keeps its two helpers, but the new team adds none.
    EXPECT_EQ(countHelpers(TeamOf(cat)), 2u) << "strangers owe her nothing";
}

TEST_F(Chat, ReachesTheRoomOnceAndIsKept) {
    // The same UniqueId twice is heard once, and the SentBy that Ann claims is replaced by her own
    // id.
    for (int times = 0; times < 2; ++times)
        ann.Say("Привет, 森 🦉", {{"UniqueId", "first"}, {"SentBy", bob.Id()}});
    ann.Say("damn it", {{"Persist", false}});
    ann.Hear("NewMessage", {{"Text", "*** it"}});
    const std::vector<Json> heard = bob.Unheard();
    // The message sent twice and the masked one, which was passed on but not to be kept.
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_HAS(heard[0], {"Text", "Привет, 森 🦉"}, {"SentBy", ann.Id()}, {"SentOn", now},
               {"Language", "EN"});

    bob.Say("Canned", {{"LocBlob", "{}"}, {"MessageSubType", "PurchaseExtraTeamEventScores"}});
    const Json canned =
        ann.Hear("NewMessage", {{"MessageType", "UserLocalizedTypedMessage"}, {"LocBlob", "{}"}});
    bob.Disconnect();
    // The history holds the first message and the canned one; that with Persist false is missing.
    EXPECT_EQ(bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"])["History"], Json::array({heard[0], canned}));

    // What readers see in place of the text is held to the same rules.
    const auto literal = [](const std::string& text) {
        return Json{{"substitutions", {{"name", {{"literal", text}}}}}}.dump();
    };
    // One letter above the 750 that the next test sends as plain text. Ann's next "Canned" is
    // already the masked one, so this never reached her.
    bob.Say("Canned", {{"LocBlob", literal(std::string(751, 'a'))}});
    bob.Say("Canned", {{"LocBlob", literal("damn it")}});
    EXPECT_EQ(ann.Hear("NewMessage", {{"Text", "Canned"}})["LocBlob"], literal("*** it"));
}

TEST_F(Chat, SendsNoMoreHistoryThanASlowLineCarries) {
    std::string trees;
    while (trees.size() < 3 * 750) trees += "森";
    for (int times = 0; times < 150; ++times) {
        // Every fifth message is made of quotation marks, which grow with every layer of JSON
        // around them.
        ann.Say(times % 5 ? trees : std::string(750, '"'));
        // Goes on after each 30 messages, as no more pass within a minute.
        if (times % 30 < 29) continue;
        ann.Unheard();
        Pass(1min);
    }
    ann.Say("Good night");
    ann.Hear("NewMessage", {{"Text", "Good night"}});
    const Json history = bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"])["History"];
    EXPECT_EQ(history.back()["Text"], "Good night");
    // The last message of the loop is number 149, which is not divisible by 5 and so consists of
    // trees. What is cut must be the oldest.
    EXPECT_EQ(history[history.size() - 2]["Text"], trees);
    // History travels as JSON inside a JSON string, so its size is taken after two encodings,
    // where one quotation mark has become four bytes. Uncut, the 120 messages of trees alone would
    // be 270,000 bytes, above the 266,240 allowed here.
    EXPECT_LT(Json(history.dump()).dump().size(), 260u << 10);
}

TEST_F(Chat, LetsNobodyDrownTheOthers) {
    // Each label is far too long, so none of the four messages arrives; the first that Ann hears
    // is "0".
    for (const char* label : {"UniqueId", "Language", "Format", "MessageSubType"})
        bob.Say("Of much that nobody sees", {{label, std::string(4000, 'x')}});
    for (int times = 0; times < 100; ++times) bob.Say(Text(times));
    bob.Unheard();
    ann.Say("Quiet, please");
    const std::vector<Json> heard = ann.Unheard();
    // Thirty of Bob's hundred messages and Ann's own: his limit does not count against her.
    EXPECT_EQ(heard.size(), 31u);
    EXPECT_EQ(heard.front()["Text"], "0");
    EXPECT_EQ(heard.back()["Text"], "Quiet, please");
    Pass(1min);
    bob.Say("Sorry");
    ann.Hear("NewMessage", {{"Text", "Sorry"}});
}

TEST_F(Chat, TellsWhoComesAndGoes) {
    // Nobody has the id -1, and such a player is reported as offline.
    EXPECT_HAS(cat.Ask("RegisterForPresence", {{"PersonsOfInterest", {bob.Id(), -1}}}),
               {"OnlineUsers", {bob.Id()}}, {"OfflineUsers", {-1}});
    EXPECT_EQ(cat.Ask("Ping")["CCU"], 3);

    bob.Disconnect();
    // Ann is told as a member of the room, which is named. Cat only asked about Bob and is told
    // without the room.
    ann.Hear("PresenceUpdate", {{"PlayerId", bob.Id()}, {"Joined", false}, {"RoomId", Text("team-", team)}});
    cat.Hear("PresenceUpdate", {{"PlayerId", bob.Id()}, {"Joined", false}, {"RoomId", ""}});
    bob.JoinRoom(bob.Post("Team/Refresh")["ChatRoom"]);
    for (Peer* peer : {&ann, &cat}) peer->Hear("PresenceUpdate", {{"PlayerId", bob.Id()}, {"Joined", true}});
}

TEST_F(Chat, IsClosedToStrangersAndToWhoWasKicked) {
    const Json membership = bob.Post("Team/Refresh")["ChatRoom"];
    // The membership was signed for Bob, so it opens nothing for Cat.
    EXPECT_EQ(cat.JoinRoom(membership)["Successful"], false);
    cat.Say("Let me in");
    Json forged = membership;
    forged["Signature"] = "forged";
    EXPECT_EQ(bob.JoinRoom(forged)["Successful"], false);

    ann.Post("Team/KickPlayer", Who(bob));
    bob.Say("Still here");
    // The signature is still good, but Bob is no longer in the team, and that is checked on every
    // join.
    EXPECT_EQ(bob.JoinRoom(membership)["Successful"], false);
    // Empties both queues, so that whatever arrives after this can only come from Ann's message.
    for (Peer* outsider : {&bob, &cat}) outsider->Unheard();
    ann.Say("Alone at last");
    // The first message of a user that Ann hears is her own: neither Cat's nor Bob's came through.
    EXPECT_EQ(ann.Hear("NewMessage", {{"MessageType", "UserMessage"}})["Text"], "Alone at last");
    for (Peer* outsider : {&bob, &cat}) EXPECT_TRUE(outsider->Unheard().empty());

    cat.Disconnect();
    // The token is looked at when a connection opens, so Cat has to disconnect first.
    cat.session["GameSessionToken"] = "guess";
    EXPECT_THROW(cat.Ask("Ping"), std::runtime_error);
}

TEST_F(Chat, OutlastsScrambledFrames) {
    const Json post = {
        {"UniqueId", "id"}, {"Text", "Hello"}, {"Room", Text("team-", team)}, {"Persist", true}};
    const std::string frame = Json{{"CommandType", "PostUserMessage"}, {"Payload", post.dump()}}.dump();
    // A fixed seed gives the same 500 frames on each run.
    std::mt19937 dice(13);
    for (int times = 0; times < 500; ++times) {
        std::string scrambled = frame;
        scrambled[dice() % frame.size()] = char(dice() % 128);
        // Four of five frames have one byte replaced, and each fifth is cut off at a random place,
        // perhaps to nothing.
        bob.SendFrame(times % 5 ? scrambled : scrambled.substr(0, dice() % frame.size()));
    }
    for (const char* mistyped :
         {"[]", "7", R"({"CommandType":7})", R"({"CommandType":"JoinRoom","Payload":"{}"})"})
        bob.SendFrame(mistyped);
    // Nested 30,000 deep, against a parser that calls itself for each level.
    bob.SendFrame(std::string(30'000, '[') + std::string(30'000, ']'));
    bob.Unheard();
    // Some scrambled frames may still have counted as messages, so the limit for a minute has to
    // pass before Bob can be heard.
    Pass(1min);
    bob.Say("Still there");
    ann.Hear("NewMessage", {{"Text", "Still there"}});
}

// The host, or nothing if it refused.
static std::string Start(QProcess& program, const QString& folder) {
    program.start(ToQt((ProgramFolder() / "../sandbox/gorvin-sandbox").string()), {folder});
    QString line;
    // Reads on until the program announces itself. If it ends without doing so, no line begins
    // with "Serving" and the second word, the host, is empty.
    while (!line.startsWith("Serving") && (program.canReadLine() || program.waitForReadyRead()))
        line = program.readLine();
    return line.section(' ', 1, 1).toStdString();
}

TEST(SandboxProgram, LosesNothingThatItHasAnsweredWhenItIsKilled) {
    const QTemporaryDir folder;
    QProcess program;
    const std::string host = Start(program, folder.path());
    Peer ann(host, folder.filePath("authority.pem").toStdString(), "Ann");
    const Json created = ann.Post("Team/Create", Settings());
    ann.JoinRoom(created["ChatRoom"]);
    ann.Say("Before");
    const Json said = ann.Hear("NewMessage");

    // A kill leaves the program no chance to write anything, so all it has answered must be on the
    // disk already.
    program.kill();
    program.waitForFinished();
    ann.Disconnect();
    // The same host again, as Ann goes on using the address she has.
    ASSERT_EQ(Start(program, folder.path()), host);
    // The last request Ann posted was the creation of the team. Repeated after the restart, it
    // gets the stored reply and no second team.
    EXPECT_EQ(ann.Repeat(), created);
    EXPECT_EQ(ann.JoinRoom(created["ChatRoom"])["History"], Json::array({said}));
    const Json again = ann.Init();
    EXPECT_EQ(again["MyTeam"], created["NewTeam"]);
    EXPECT_EQ(again["CurrentPlayer"]["ScreenName"], "Ann");

    // Unlike the kill, this asks the program to end, and it must do so in the normal way.
    program.terminate();
    EXPECT_TRUE(program.waitForFinished());
    EXPECT_EQ(program.exitStatus(), QProcess::NormalExit);
}

TEST(SandboxProgram, RefusesUnreadableSettingsButNotItsOwnWhichItIsToWrite) {
    const QTemporaryDir folder;
    QProcess program;
    // The paths below are relative and must lead into the temporary folder.
    program.setWorkingDirectory(folder.path());
    auto environment = QProcessEnvironment::systemEnvironment();
    // Neither file exists. The first is refused as a likely mistake, but the second lies in the
    // state folder "new", where the program writes its settings itself.
    for (const auto& [settings, isServing] : {std::pair("typo.txt", false), {"new/settings.txt", true}}) {
        environment.insert("GORVIN_SETTINGS", settings);
        program.setProcessEnvironment(environment);
        EXPECT_EQ(!Start(program, "new").empty(), isServing) << settings;
        program.terminate();
        program.waitForFinished();
    }
}

TEST(SandboxProgram, HandsItsSecretsOnToTheGamesInAFileForItsOwnerAlone) {
    const QTemporaryDir folder;
    const auto path = [&](const char* name) { return folder.filePath(name).toStdString(); };
    // Four values of one letter each, so that joined in order they must read "abcd".
    GameFile::WriteAllText(path("own.txt"),
                           "signing_text=a\nhelp_integrity_text=b\nsave_passphrase=c\nsave_cipher_salt=d\n");
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("GORVIN_SETTINGS", folder.filePath("own.txt"));
    // The second run has no settings of its own, as the variable is removed at the end of the
    // first. It must keep the secrets that the first run wrote.
    for (const char* start : {"with its settings", "later without them"}) {
        QProcess program;
        program.setProcessEnvironment(environment);
        EXPECT_NE(Start(program, folder.path()), "") << start;
        program.terminate();
        program.waitForFinished();

        const auto handed = Zedoza::Settings::Load(path("settings.txt"));
        EXPECT_EQ(
            handed.signingText + handed.helpIntegrityText + handed.savePassphrase + handed.saveCipherSalt,
            "abcd")
            << start;
        // Readable and writable for the owner, closed to everybody else.
        EXPECT_EQ(std::filesystem::status(path("settings.txt")).permissions(), std::filesystem::perms(0600));
        environment.remove("GORVIN_SETTINGS");
    }
}

TEST(SandboxProgram, LeavesItsGamesTheirSecretsIfItHasNoneOfItsOwn) {
    const QTemporaryDir folder;
    QProcess program;
    EXPECT_NE(Start(program, folder.path()), "");
    program.terminate();
    program.waitForFinished();

    const std::string handed = GameFile::ReadAllText(folder.filePath("settings.txt").toStdString());
    // Even the names must be missing, so that the file does not state an empty value for any of
    // the four.
    for (const char* secret : {"signing_text", "help_integrity_text", "save_passphrase", "save_cipher_salt"})
        EXPECT_EQ(handed.find(secret), handed.npos) << secret;
}

}
