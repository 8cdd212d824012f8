/*
 * Checks how player profiles are read, cached, renamed and searched. The first tests parse records
 * directly and need no started client; the later ones start it and script the replies to its
 * requests. Those count the recorded requests as well as the results, because a profile already
 * known must not be asked for again. Damaged values and replies run through the tests, and the
 * rest of what is known has to survive them.
 */
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_commands.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/scripted_service_test.h"

using namespace Zedoza;
using namespace Zedoza::Services::Social;

using Profiles = ScriptedServiceTest;

// A value of the wrong kind is treated as missing and not converted: the level 7.0 is no integer
// and becomes -1.
TEST_F(Profiles, TakeOnlyValuesOfTheRightKind) {
    const auto profile = PlayerProfile::Parse(ParseJson(R"({"PlayerId": 5000000000, "Level": 7.0,
        "ScreenName": "Ann#12#34", "Country": "bot", "FollowerPlayerIds": [3, 3, 4.0, "5"],
        "ClientTrustedMeta": "{\"ProgressionScore\": 25}", "SocialNetworkSettings": {},
        "DeviceTokens": [{"Platform": "Android", "Token": "t"}, 1],
        "TeamMemberState": {"RequestState": {"Types": {"Coins": {"RecentSends": [100, "x", 2.5, 200, 300]}}}}})"));

    EXPECT_EQ(profile->playerId, 5'000'000'000);
    EXPECT_EQ(profile->level, -1);
    EXPECT_FALSE(profile->IsValid());
    EXPECT_FALSE(profile->isBot);
    // Only the part after the last # is the suffix, so a # within the name itself survives.
    EXPECT_EQ(profile->ScreenNameWithoutSuffix(), "Ann#12");
    // The repeated 3 is kept once, while 4.0 and "5" are dropped for not being integers.
    EXPECT_EQ(profile->followerPlayerIds, std::vector<std::int64_t>{3});
    EXPECT_EQ(profile->Smarts(), 25);
    EXPECT_FALSE(profile->snSettings->facebook);
    EXPECT_TRUE(profile->pushNotificationTokens.empty());
    // The limit is inclusive: of the sends at 100, 200 and 300, the last two count from 200 on.
    EXPECT_EQ(profile->teamState->requestState.CountSendsSince("Coins", 200), 2);

    // Metadata that can't be parsed leaves the profile usable, with 10 in place of the score.
    EXPECT_EQ(PlayerProfile::Parse(Profile(8, {{"ClientTrustedMeta", "[broken"}}))->Smarts(), 10);
    EXPECT_EQ(PlayerProfile::Parse(Profile(8, {{"IsDeleted", true}}))->screenName, "deleted_user");
    // The icon is the trimmed part after "Avatar:" up to the next colon, and it is empty without
    // that prefix.
    for (const auto& [avatar, icon] :
         {std::pair{"Avatar: Cat ", "Cat"}, {"Avatar:Cat:2", "Cat"}, {"profile_picture", ""}})
        EXPECT_EQ(PlayerProfile::Parse(Profile(8, {{"AvatarUrl", avatar}}))->CannedAvatarIcon(), icon);
}

TEST_F(Profiles, HideAPictureThatWasReported) {
    // The player reports their own picture too, so that the second case proves that being the
    // owner outweighs both this list and the five reports.
    game.player->Record().add_profile_pictures_reported(7);
    game.player->Record().add_profile_pictures_reported(9);
    struct Case {
        const char* name;
        int playerId, timestamp, reports;
        bool isShown;
    };
    // A timestamp of 0 means that there is no picture, even for the owner. A stranger's picture
    // survives one report but not two, and one that the player has reported is hidden without any
    // other report.
    for (const Case& c : {Case{"none uploaded", 7, 0, 0, false}, Case{"the own always", 7, 1, 5, true},
                          Case{"one stranger's report", 8, 1, 1, true}, Case{"two", 8, 1, 2, false},
                          Case{"the player's", 9, 1, 0, false}}) {
        const Json record = Profile(
            c.playerId, {{"ProfilePictureTimestamp", c.timestamp}, {"ProfilePictureReports", c.reports}});
        EXPECT_EQ(PlayerProfile::Parse(record)->CanUseUploadedProfilePicture(), c.isShown) << c.name;
    }
}

TEST_F(Profiles, AreAskedForOnceAndOutliveABadReply) {
    // Player 8 is known from the start as a friend and so never has to be asked for.
    Start(Welcome({{"Friends", Json::array({Profile(8)})}}));
    ProfileManager& profiles = *social->Profiles();

    // The entry for 6 holds a profile with the id -6, so it is left out and only 5 and 8 come
    // back.
    Say("ResolveProfiles", Welcome({{"Results", {{"5", Profile(5)}, {"6", Profile(-6)}}}}));
    EXPECT_EQ(Await(profiles.LoadPlayerProfiles({5, 5, 8, 6})).size(), 2);
    EXPECT_EQ(Await(profiles.LoadPlayerProfiles({5, 8})).size(), 2);
    // The second call was answered from memory. The one request asked for 5 a single time and did
    // not include 8.
    ASSERT_EQ(BodiesOf("ResolveProfiles").size(), 1);
    EXPECT_EQ(BodiesOf("ResolveProfiles")[0]["PlayerIds"], Json({5, 6}));
    EXPECT_EQ(BodiesOf("ResolveProfiles")[0]["Language"], "DE");

    // One key that is no number spoils the whole reply: even the sound profile 9 is not taken, and
    // only 8 comes back from memory.
    Say("ResolveProfiles", Welcome({{"Results", {{"9", Profile(9)}, {"abc", Profile(10)}}}}));
    EXPECT_EQ(Await(profiles.LoadPlayerProfiles({8, 9})).size(), 1);

    Say("UpdateScreenName", R"({"Successful": true})");
    // A success without the updated player is reported as error 9100, and the old name stays.
    EXPECT_EQ(Await(profiles.UpdateScreenName("Zoë")).errorCode, 9100);
    EXPECT_EQ(profiles.Me()->screenName, "Ann#1");
    EXPECT_FALSE(BodiesOf("UpdateScreenName").at(0).contains("AvatarUrl"));

    // Counted after the first rename, so that only requests caused by the refusal below would
    // change the number.
    const auto questions = BodiesOf("ResolveProfiles").size();
    Say("UpdateScreenName", R"({"Successful": false, "ErrorCode": 9003})");
    EXPECT_EQ(Await(profiles.UpdateScreenName("Zoë")).errorCode, 9003);
    EXPECT_EQ(BodiesOf("ResolveProfiles").size(), questions) << "a refusal leaves nothing open";
}

TEST_F(Profiles, AreFoundAmongLivingStrangersOfThePlayersLanguage) {
    Start(Welcome());
    Say("Search", Welcome({{"SearchResults",
                            {{"7", Profile(7)},
                             {"12", Profile(12, {{"Language", "en-GB"}})},
                             {"11", Profile(11)},
                             {"13", Profile(13, {{"Language", "de-DE"}})},
                             {"14", Profile(14, {{"IsDeleted", true}})},
                             {"15", nullptr}}}}));

    std::vector<std::int64_t> found;
    for (const auto& profile : Await(social->Profiles()->SearchForPlayers("Ann")))
        found.push_back(profile->playerId);
    // Player 7 is the searcher, 14 is deleted, 15 is null and 13 has another language. Player 11
    // names no language and stays. The order is that of the reply, not of the ids.
    EXPECT_EQ(found, (std::vector<std::int64_t>{12, 11}));
}

TEST(InstallAttributions, AreClaimedAsOneTextOfIds) {
    // The ids are joined with commas into one string, not sent as an array; with no ids the key
    // remains and its text is empty.
    EXPECT_EQ(ClaimInstallAttributionCommand({12, 345}).body.dump(), R"({"ClaimedPids":"12,345"})");
    EXPECT_EQ(ClaimInstallAttributionCommand({}).body.dump(), R"({"ClaimedPids":""})");
}
