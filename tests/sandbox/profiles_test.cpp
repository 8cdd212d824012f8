/*
 * Drives a running server through peers, each a player with a session of her own, and judges it by
 * the JSON it answers. A test usually changes a profile through one peer and then looks at it
 * twice: as another player, through ProfileOf, and as its owner, through Init. Refusals are told
 * apart by their ErrorCode, and 0 means success. The fixture's clock stands still, so limits in
 * time are met at one moment and lifted with Pass. The last test also writes straight into the
 * server's database, to get crowds that would take too long to create by requests.
 */
#include "common/texts/text.h"
#include "sandbox/core/database.h"
#include "sandbox/sandbox_test.h"

namespace Zedoza::Sandbox {

using Profiles = SandboxTest;

static Json ProfileOf(std::int64_t player, Peer& asker) {
    // Results is keyed by the player's id as text, and the asker's session decides whose view this
    // is.
    return asker.Post("ResolveProfiles", {{"PlayerIds", {player}}})["Results"][Text(player)];
}

TEST_F(Profiles, AreChangedOnlyByASignedRequestOfTheirOwner) {
    Peer ann(*server, "Ann"), mallory(*server);
    const Json rename = {{"NewScreenName", "Stolen"}, {"PlayerId", ann.Id()}};
    // Kept so that the end of the test can put Mallory's own session back.
    const Json session = mallory.session;

    // Only the game token is Ann's, the user token stays Mallory's. Such a mixed pair gives 1004,
    // for Init as well as for a change.
    mallory.session["GameSessionToken"] = ann.session["GameSessionToken"];
    EXPECT_EQ(mallory.Post("UpdateScreenName", rename)["ErrorCode"], 1004);
    EXPECT_EQ(mallory.Init()["ErrorCode"], 1004);
    mallory.session = ann.session;
    // Now the whole session is Ann's but the signing text is wrong, which gives 1002 and not 1004.
    // The exchange keeps the right text for later.
    const std::string signingText = std::exchange(mallory.signingText, "a guess");
    EXPECT_EQ(mallory.Post("UpdateScreenName", rename)["ErrorCode"], 1002);

    mallory.session = session;
    mallory.signingText = signingText;
    // The body still names Ann as PlayerId, yet the reply shows Mallory's profile: the session
    // decides whose name changes. The last check confirms that Ann kept hers.
    EXPECT_EQ(mallory.Post("UpdateScreenName", rename)["CurrentPlayer"]["PlayerId"], mallory.Id());
    EXPECT_EQ(mallory.Post("NoSuchAction")["ErrorCode"], 1002);
    EXPECT_EQ(ProfileOf(ann.Id(), mallory)["ScreenName"], "Ann");
}

TEST_F(Profiles, TakeOnlyGoodNamesAndAvatars) {
    Peer ann(*server, "Änne"), bob(*server);
    const auto rename = [&](const std::string& name, const char* avatar = "") {
        return bob.Post("UpdateScreenName", {{"NewScreenName", name}, {"AvatarUrl", avatar}})["ErrorCode"];
    };
    // The plain word is accepted and the avatar is set, but the name keeps its number and does not
    // count as a custom one, as HasCustomScreenName shows below.
    EXPECT_EQ(rename("Keeper", "Avatar:Owl"), 0);  // the name as it is shown
    EXPECT_HAS(ProfileOf(bob.Id(), ann), {"ScreenName", Text("Keeper#", bob.Id())},
               {"AvatarUrl", "Avatar:Owl"});

    // Three characters long, but only one of them can be seen. The names in the loop are likewise
    // long enough only through blank or invisible characters.
    EXPECT_EQ(rename(" B "), 9001);
    for (const char* unseen :
         {"\u200B\u200B\u200B", "B\u200D\u200D", "\u3164\u3164\u3164", "\u2800\nB\u2800"})
        EXPECT_EQ(rename(unseen), 9001) << unseen;
    EXPECT_EQ(rename("Damn owl"), 9002);
    // Names are compared without regard to case, beyond ASCII too, so this is Ann's "Änne".
    EXPECT_EQ(rename("äNNE"), 9003);
    // 30 characters, but 31 UTF-16 units and 33 bytes, since the owl takes four bytes.
    EXPECT_EQ(rename(std::string(29, 'b') + "🦉"), 9005);
    EXPECT_NE(rename("Bob", "https://127.0.0.1/spy.png"), 0);
    EXPECT_NE(rename("Bob", "Avatar:../../save"), 0);
    EXPECT_EQ(ProfileOf(bob.Id(), ann)["HasCustomScreenName"], false);  // a refusal changes nothing at all

    // Five names pass at one moment of the clock, and the sixth gives 9004 until a day has gone
    // by. The last of the five would break a statement that was put together from its text.
    for (const char* name : {"Bob", "Bobby", "Rob", "Robin", "Robert'); DROP TABLE x;--"})
        EXPECT_EQ(rename(name), 0);
    EXPECT_EQ(rename("Bert"), 9004);
    Pass(std::chrono::days(1));
    EXPECT_EQ(rename("Bert"), 0);

    const auto search = [&](const char* term) {
        return bob.Post("Search/FindPlayer",
                        {{"QueryArgs", {{"SearchTerm", term}}}, {"Count", 100}})["SearchResults"];
    };
    EXPECT_HAS(search("ÄNN")[Text(ann.Id())], {"ScreenName", "Änne"}, {"Language", "en-US"});
    // As a wildcard in SQL this would match everybody. Taken literally it matches nobody, as no
    // name here contains it.
    EXPECT_TRUE(search("%").empty());
}

TEST_F(Profiles, ShowOthersNothingPrivate) {
    Peer ann(*server), bob(*server);
    ann.Post("Notifications", {{"Register", {{"Token", "push token"}}}});
    ann.Post("UpdatePrivateProfile", {{"PrivateName", "Ann Smith"}});
    ann.Post("SocialNetwork", {{"Facebook", {{"AuthToken", "desktop7"}, {"FacebookUserId", 7}}}});

    const Json own = ann.Init()["CurrentPlayer"], seen = ProfileOf(ann.Id(), bob);
    EXPECT_EQ(own["DeviceTokens"][0]["Token"], "push token");
    // Each key must be present for Ann herself, or its absence from Bob's view would prove
    // nothing.
    for (const char* key : {"DeviceTokens", "PrivateName", "SocialNetworkSettings"}) {
        EXPECT_TRUE(own.contains(key)) << key;
        EXPECT_FALSE(seen.contains(key)) << key;
    }
}

TEST_F(Profiles, AreShortEnoughForABoardOfAHundred) {
    Peer ann(*server);
    for (const char* text : {"ClientMeta", "Language", "Platform", "AppVersion"})
        EXPECT_EQ(ann.Post("Init", {{text, std::string(200, '\1')}})["ErrorCode"], 1002) << text;
}

TEST_F(Profiles, CountEachReporterOnceUntilThePictureChanges) {
    Peer ann(*server), bob(*server), cat(*server);
    ann.UploadPicture("first");
    // Bob reports twice and Cat once, which makes two reporters.
    for (Peer* reporter : {&bob, &bob, &cat})
        reporter->Post("PlayerReporting/ProfilePicture", {{"PlayerId", ann.Id()}});
    EXPECT_HAS(ProfileOf(ann.Id(), bob), {"ProfilePictureReports", 2}, {"ProfilePictureTimestamp", now});
    ann.UploadPicture("second");
    // Both uploads fall into the same second of the standing clock, yet the timestamp must move
    // on, here by one, so that the new picture can be told from the old.
    EXPECT_HAS(ProfileOf(ann.Id(), bob), {"ProfilePictureReports", 0}, {"ProfilePictureTimestamp", now + 1});
}

TEST_F(Profiles, FindFriendsThroughTheSocialNetwork) {
    Peer ann(*server), bob(*server);
    // User 7 comes with the token "desktop7". Without Confirm, a login that belongs to another
    // player is only reported, not moved.
    const auto connect = [](Peer& peer, int user, bool isConfirmed = false) {
        return peer.Post(
            "SocialNetwork",
            {{"Facebook",
              {{"AuthToken", Text("desktop", user)}, {"FacebookUserId", user}, {"Confirm", isConfirmed}}}});
    };
    EXPECT_TRUE(ann.Init()["Friends"].empty());
    EXPECT_FALSE(connect(ann, 7)["NewFriends"].empty());
    // Ann still holds user 7, so a second user is refused.
    EXPECT_EQ(connect(ann, 8)["ErrorCode"], 13005);

    const Json conflict = connect(bob, 7);
    EXPECT_EQ(conflict["RequiresConfirm"], true);
    EXPECT_EQ(conflict["ExistingProfile"]["PlayerId"], ann.Id());
    // Confirmed, the login moves to Bob, and Ann loses the friends that came with it. Only then
    // can she connect as user 8, which was refused before.
    EXPECT_EQ(connect(bob, 7, true)["FBMe"]["FacebookId"], 7);
    EXPECT_TRUE(ann.Init()["Friends"].empty());
    connect(ann, 8);
    EXPECT_EQ(ann.Init()["Friends"].back()["PlayerId"], bob.Id());

    ann.Post("UpdateFollowing", {{"FollowingPid", bob.Id()}, {"IsFollowing", true}});
    EXPECT_EQ(bob.Init()["CurrentPlayer"]["FollowerPlayerIds"], Json::array({ann.Id()}));
}

// A made-up account costs nothing, and one account can follow everybody.
TEST_F(Profiles, AndAllElseInAStartStayShortHoweverManyStrangersAreNamedInIt) {
    Peer ann(*server), bob(*server);
    ann.Post("SocialNetwork", {{"Facebook", {{"AuthToken", "desktop1"}, {"FacebookUserId", 1}}}});
    const Json settings = {{"TeamName", "Night Owls"}, {"Emblem", "Moon"}, {"JoinPolicy", 1}};
    const std::int64_t team = ann.Post("Team/Create", settings)["NewTeam"]["TeamId"];
    bob.Post("Team/Join", {{"TeamId", team}});
    std::int64_t event = 0;
    const Json catalog = ann.Init()["EventInit"]["Catalog"];
    // Picks an event that has already begun, for Ann has to be entered in it before its board is
    // filled.
    for (const Json& each : catalog["ActiveEvents"])
        if (each["TemplateName"] == "SandboxGlobal" && each["StartsOn"] <= now) event = each["UniqueId"];
    ann.Post("Event/EventRegister", {{"EventId", event}});

    Database db(state / "sandbox.db");
    // Counts down from -1 to -600, where LIMIT ends the recursion. The negative ids let the
    // statements below pick out the strangers with "PlayerId < 0".
    db.Run(R"(WITH RECURSIVE strangers (Id) AS (SELECT -1 UNION ALL SELECT Id - 1 FROM strangers LIMIT 600)
              INSERT INTO accounts (AccountId) SELECT Id FROM strangers)");
    db.Run(
        "INSERT INTO game_accounts SELECT AccountId, AccountId, 1, NULL FROM accounts WHERE AccountId < 0");
    db.Run("INSERT INTO follows SELECT PlayerId, ? FROM profiles WHERE PlayerId < 0", ann.Id());
    db.Run("INSERT INTO follows SELECT ?, PlayerId FROM profiles WHERE PlayerId < 0", ann.Id());
    // Player -1 becomes user 101 and player -600 user 700, so none of them collides with Ann's
    // user 1.
    db.Run(
        "INSERT INTO social_logins SELECT PlayerId, 100 - PlayerId, '', '' FROM profiles WHERE PlayerId < 0");
    // Bob applied before these 600, and he must still come first when the list is cut to 100.
    db.Run("INSERT INTO team_applications SELECT ?, PlayerId FROM profiles WHERE PlayerId < 0", team);
    db.Run(
        "INSERT INTO event_entries (EventId, PlayerId) SELECT ?, PlayerId FROM profiles WHERE PlayerId < 0",
        event);

    const Json start = ann.Init();
    EXPECT_EQ(start["CurrentPlayer"]["FollowerPlayerIds"].size(), 100u);
    EXPECT_EQ(start["CurrentPlayer"]["FollowingPlayerIds"].size(), 100u);
    EXPECT_EQ(start["Friends"].size(), 100u);
    EXPECT_EQ(start["EventInit"]["Leaderboards"].at(0)["Scores"].size(), 500u);
    EXPECT_EQ(start["MyTeam"]["PendingRequests"].size(), 100u);
    EXPECT_EQ(start["MyTeam"]["PendingRequests"][0]["PlayerId"], bob.Id()) << "he was the first to ask";
}

}
