/*
 * These tests start the social service against a scripted server and check what it sends, what it
 * keeps of the reply and what it logs. A start posts one signed Init command, and the reply's
 * lists then fill the friend, profile and bot managers. A second fixture drives the desktop form
 * of push messaging, whose permission answer must be set before the player is prompted. Its events
 * are raised by hand, and the Notifications commands that follow are counted.
 */
#include "platform/push/desktop_push_messaging.h"
#include "runtime/device/device.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/bot_manager.h"
#include "services/social/profiles/friend_manager.h"
#include "services/social/push_notification_manager.h"
#include "services/social/scripted_service_test.h"
#include "services/social/teams/team_manager.h"
#include "services/social/transport/social_transport.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace Zedoza::Services::Social;

using SocialStart = ScriptedServiceTest;

TEST_F(SocialStart, SendsOneSignedCommandAndHandsItsReplyToTheClients) {
    // Unusable entries in these lists are skipped, not fatal. The bare 5 is no profile and the
    // second Profile(8) repeats the first, so one friend remains, with the Level of 4 that only
    // the later entry gives. The empty string and the 3 likewise drop out of the avatar names.
    ASSERT_TRUE(Start(Welcome({{"Friends", {Profile(8), 5, Profile(8, {{"Level", 4}})}},
                               {"Bots", {901, 902}},
                               {"AvatarOptions", {"Cat", "", 3, "Dog"}}}))
                    .successful);

    // Init is the second request the server receives, hence index 1.
    const httplib::Request request = server.Requests().at(1);
    EXPECT_TRUE(request.target.starts_with("/SocialCompressed?Action=Init&__cb=")) << request.target;
    EXPECT_EQ(request.get_header_value("Session-Id"), Services::HashBody(request.body));
    // The body is compared as text, so the order of its keys counts as well as their values.
    EXPECT_EQ(request.body,
              R"({"DeviceId":")" + Device::Current().id +
                  R"(","Platform":"Android","AppId":65,"GameSessionToken":"gamesecret",)"
                  R"("UserSessionToken":"usersecret","AppVersion":"1.0.000","Language":"en-US",)"
                  R"("ClientMeta":"{}","Level":3,"DefaultMatchmakingScores":)"
                  R"({"DefaultMatchmaking":1200},"AllowBotsInLeagues":false})");

    EXPECT_EQ(social->Friends()->FriendCount(), 1);
    EXPECT_EQ(social->Profiles()->GetCachedProfile(8)->level, 4);
    EXPECT_TRUE(social->Bots()->IsBot(902));
    EXPECT_EQ(social->Profiles()->AvailableProfileImages(), (std::vector<std::string>{"Cat", "Dog"}));
    EXPECT_FALSE(social->Teams()->Enabled());
    EXPECT_FALSE(Await(social->Chat()->DoPresenceSubscribe({8})));
}

TEST_F(SocialStart, DependsOnThePlayersProfileAlone) {
    struct Case {
        std::string reply;
        int errorCode;  // 0: it starts
    };
    // A reply that reports failure still starts the service if it carries a usable player, while
    // the same failure without one gives 9100 instead of the service's own 1004. A null player, an
    // empty screen name or a reply that is no object gives 1003, and so does a single bot id sent
    // as text.
    for (const Case& c : {
             Case{Welcome({{"Successful", false}, {"ErrorCode", 1004}}), 0},
             Case{R"({"Successful": false, "ErrorCode": 1004})", 9100},
             Case{Welcome({{"CurrentPlayer", nullptr}}), 1003},
             Case{Welcome({{"CurrentPlayer", Profile(7, {{"ScreenName", ""}})}}), 1003},
             Case{Welcome({{"Bots", {901, "902"}}}), 1003},
             Case{"[]", 1003},
         }) {
        SCOPED_TRACE(c.reply);
        const InitSocialResult result = Start(c.reply);
        EXPECT_EQ(result.successful ? 0 : result.errorCode, c.errorCode);
        // After a failed start there is no profile manager at all, so callers must look at the
        // result first.
        EXPECT_EQ(social->Profiles() != nullptr, result.successful);
    }
}

TEST(SocialLogLines, HoldNoSecretOfAReplyEvenWhenItIsCutOrWrapped) {
    for (const std::string text : {
             R"({"Signature":"secret","RoomId":"kept"})",
             R"({"RoomId":"kept","FullUrl" : "https://host/blob?signed=secret"})",
             R"({"Payload":"{\"Token\":\"secret\",\"RoomId\":\"kept\"}"})",
             R"({"kept":1,"Email":"secret@host","Birthday":"secret","TokenForBusiness":"secret"})",
             R"({"kept":1,"GameSessionToken":"secr)",
         }) {
        const std::string line = Redacted(text);
        // The search is for "secr" because the last text breaks off in the middle of its secret. A
        // search for the whole word would miss that remainder.
        EXPECT_EQ(line.find("secr"), line.npos) << line;
        EXPECT_NE(line.find("kept"), line.npos) << line;
    }
    EXPECT_EQ(Redacted("one\nline"), "one line");
    EXPECT_LT(Redacted(std::string(1'000'000, 'x')).size(), 5000);
}

class PushNotifications : public ScriptedServiceTest {
protected:
    using Permission = DesktopPushMessaging::Permission;

    int CountPosted(const char* key) const {
        return std::ranges::count_if(BodiesOf("Notifications"),
                                     [&](const Json& body) { return body.contains(key); });
    }

    DesktopPushMessaging& messaging = DesktopForm<DesktopPushMessaging>();
};

TEST_F(PushNotifications, RegisterEachTokenOnceAfterThePlayersYes) {
    messaging.PlayersPermission = Permission::WillBeGranted;
    Start(Welcome());
    PushNotificationManager& push = *social->PushNotifs();
    EXPECT_FALSE(push.HasGrantedPerms());

    // The second prompt is answered from the first yes, so the platform is asked once.
    EXPECT_TRUE(Await(push.PromptForPermissions()));
    EXPECT_TRUE(Await(push.PromptForPermissions()));
    EXPECT_EQ(messaging.PermissionRequests, 1);
    EXPECT_TRUE(push.HasGrantedPerms());
    EXPECT_EQ(messaging.Topics, (std::set<std::string>{"7", "marketing"}));

    // The token already held is raised again and must not be registered twice. With the first
    // registration and the one for "renewed", that makes two.
    messaging.TokenReceived.Raise(std::string(push.Tokens().at(0).token));
    messaging.TokenReceived.Raise("renewed");
    messaging.MessageReceived.Raise({});
    messaging.MessageReceived.Raise({.notification = {{"Help", "Ann asks for coins"}}});
    // Commands are posted in the background, so the counts hold only once no reply is outstanding.
    WaitUntil([] { return !ServiceLocator::Requests->IsAwaitingReply(); });
    EXPECT_EQ(CountPosted("Register"), 2);
    EXPECT_EQ(CountPosted("ClearBadge"), 1);
    EXPECT_FALSE(HasLogged("renewed"));
}

TEST_F(PushNotifications, GiveUpShortlyAfterANoOrAFailure) {
    messaging.PlayersPermission = Permission::WillBeDenied;
    Start(Welcome());
    for (const bool isAvailable : {true, false}) {
        messaging.IsAvailable = isAvailable;
        // Follow lets the prompt run while the test moves the clock. Neither a denial nor missing
        // messaging answers at once: nothing is there after the first step, and false comes after
        // a further 0.25 on the game clock.
        const auto answer = Follow(social->PushNotifs()->PromptForPermissions());
        Step();
        EXPECT_FALSE(answer->has_value());
        game.clock.Advance(0.25);
        Step();
        EXPECT_EQ(*answer, false);
    }
    EXPECT_EQ(CountPosted("Register"), 0);
}
