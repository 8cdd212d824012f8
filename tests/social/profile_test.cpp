/*
 * These tests check the player's profile and the logins that lead to it, mostly by calling the
 * services and now and then through the screens. A peer asks the backend what others see, which is
 * then compared with what the game believes. Losing a request means that the service never acted,
 * while losing a reply means that it did and the game doesn't know. Finish waits for a call's
 * result, whereas Follow lets the call run on while the test changes the backend or taps. Restart
 * shows which changes were really kept.
 */
#include "content/templates/known_ets.h"
#include "core/main_game.h"
#include "platform/social_network/desktop_social_network.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "presentation/pictures/fetched_picture.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/network/http_request_manager.h"
#include "services/identity/user_account_manager.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_network_manager.h"
#include "services/social/transport/social_error_codes.h"
#include "social/leaderboards/game_leaderboard_manager.h"
#include "social/leaderboards/leaderboard_dialog.h"
#include "social/profile/game_profile_manager.h"
#include "social/social_test.h"
#include "ui/loading_screen.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace Zedoza::Services::Social;
using namespace std::chrono_literals;
using Sandbox::Peer;

class PlayersProfile : public SocialTest {
protected:
    // QImage's comparison takes the format into account, and the tests compare this picture
    // directly with the one that comes back.
    static QImage Filled(Qt::GlobalColor color) {
        QImage image(8, 8, QImage::Format_ARGB32_Premultiplied);
        image.fill(color);
        return image;
    }

    Json AsSeenBy(Peer& peer) {
        const std::int64_t me = ActivePlayer().Id();
        return peer.Post("ResolveProfiles", {{"PlayerIds", {me}}})["Results"][Text(me)];
    }

    // Asks for the address each time, as an old one may have expired. The image cache may still
    // answer from its own copy, which has to be removed first if the service's copy is wanted.
    QImage PictureOf(const PlayerProfile& profile) {
        const std::string url = Finish(Profiles().GetCustomProfilePictureUrl(profile.playerId)).value();
        return Finish(Social().ProfileImageCache()->LoadProfileImage(url, profile.UploadedPictureKey(),
                                                                     profile.UploadedPictureId()));
    }
};

TEST_F(PlayersProfile, ANewNameAndPictureReachOthersAndOutliveARestart) {
    UseDeveloperBuild();  // which logs every line
    Open();
    const LogRecorder log;
    Peer bob(Backend(), "Bob");
    EXPECT_EQ(Finish(Profiles().UpdateScreenName("Z")).errorCode, SocialErrorCodes::ScreennameTooShort);
    EXPECT_EQ(Finish(Profiles().UpdateScreenName("Bob")).errorCode, SocialErrorCodes::ScreennameTaken);

    const std::int64_t me = ActivePlayer().Id();
    // Puts the player's own profile into the cache, so that the check below shows whether a rename
    // also reaches the cached copy.
    Finish(Profiles().LoadPlayerProfiles({me}));
    EXPECT_TRUE(Finish(Profiles().UploadCustomProfilePicture(Filled(Qt::red))));
    EXPECT_TRUE(Finish(Profiles().UpdateScreenName("Zoë 🦉", "profile_picture")).successful);
    EXPECT_EQ(Profiles().GetCachedProfile(me)->screenName, "Zoë 🦉");
    EXPECT_EQ(AsSeenBy(bob)["ScreenName"], "Zoë 🦉");
    EXPECT_EQ(Finish(Profiles().UpdateFollowingStatus(true, bob.Id(), false)).me->followingPlayerIds.at(0),
              bob.Id());
    // A question mark would show that an address was logged together with its query.
    for (const auto& line : log.lines) EXPECT_EQ(line.message.find('?'), std::string::npos) << line.message;

    Restart();
    EXPECT_EQ(Profiles().Me()->screenName, "Zoë 🦉");
    // Without this the red picture could come from this device and prove nothing about the
    // service.
    Social().ProfileImageCache()->RemoveImageFromCache(Profiles().Me()->UploadedPictureKey());
    EXPECT_EQ(PictureOf(*Profiles().Me()), Filled(Qt::red));
}

TEST_F(PlayersProfile, ShowsAChangeWhoseReplyGotLostToItsOwnerToo) {
    AllowError("");  // the transport says it in many ways
    Open();
    int updates = 0;
    const auto updated = Profiles().OnMyProfileUpdated.Subscribe([&](const auto&) { ++updates; });
    // The service makes the change but the game doesn't hear of it. The call must still find out
    // and report success.
    SetBackend({.losesRepliesOf = "/Social/UpdateScreenName"});
    EXPECT_TRUE(Finish(Profiles().UpdateScreenName("Zoë", "Avatar:Fox")).successful);
    EXPECT_EQ(Profiles().Me()->screenName, "Zoë");
    EXPECT_EQ(Profiles().Me()->CannedAvatarIcon(), "Fox");
    SetBackend({.losesRepliesOf = "/Social/UpdateProfilePicture"});
    EXPECT_TRUE(Finish(Profiles().UploadCustomProfilePicture(Filled(Qt::red))));
    EXPECT_TRUE(Profiles().Me()->IsUsingUploadedProfilePicture());
    // One for the name together with its avatar and one for the picture, however often the
    // requests were sent.
    EXPECT_EQ(updates, 2);

    // Here the service never got the change, so the call has to fail.
    SetBackend({.losesRequestsOf = "/Social/UpdateScreenName"});
    EXPECT_FALSE(Finish(Profiles().UpdateScreenName("Ann")).successful);
    SetBackend({.losesRequestsOf = "/Social/UpdateProfilePicture"});
    EXPECT_FALSE(Finish(Profiles().UploadCustomProfilePicture(Filled(Qt::blue))));

    SetBackend({.losesRepliesOf = "/Social/"});  // so nobody can tell
    EXPECT_FALSE(Finish(Profiles().UpdateScreenName("Ann")).successful);
    SetBackend({});
    // Gives the profile a confirmed name again, which the checks below can tell from the
    // unconfirmed one.
    EXPECT_TRUE(Finish(Profiles().UpdateScreenName("Eve")).successful);
    SetBackend({.losesRepliesOf = "/Social/"});
    // The service takes both of these changes, but neither call can learn of it and so both report
    // failure.
    EXPECT_FALSE(Finish(Profiles().UploadCustomProfilePicture(Filled(Qt::blue))));
    EXPECT_FALSE(Finish(Profiles().UpdateScreenName("Ida")).successful);
    // As long as no reply gets through, the last confirmed name stays on show. Once replies arrive
    // again, the game has to discover both changes by itself within 70 seconds.
    Step(40);
    EXPECT_EQ(Profiles().Me()->screenName, "Eve");
    SetBackend({});
    Step(70);
    EXPECT_EQ(Profiles().Me()->screenName, "Ida");
    EXPECT_EQ(PictureOf(*Profiles().Me()), Filled(Qt::blue));
}

TEST_F(PlayersProfile, ShowsItsOwnerWhichOfTwoChangesTheServiceMadeLast) {
    AllowError("");
    Open();
    Peer bob(Backend(), "Bob");
    struct Case {
        const char *first, *second;
        std::chrono::seconds secondReplyTakes = 0s;
        const char* lost = "";
    };
    // The first name is lost on its way and sent again after the second went through, so the
    // service makes it last and it must win. In the second case the replies are lost while it is
    // sent again. In the third the reply to "Pia" takes 5 seconds and may come in after the one to
    // "Kim", yet must not replace the newer name.
    for (const Case& c : {Case{"Ann", "Eve"}, Case{"Ida", "Zoë", 0s, "/Social/"}, Case{"Kim", "Pia", 5s}}) {
        SCOPED_TRACE(c.first);
        SetBackend({.losesRequestsOf = "/Social/UpdateScreenName"});
        const auto late = Follow(Profiles().UpdateScreenName(c.first));
        Step();
        SetBackend({});
        // Set for one step only, so that the second request is slow and the repeated first one
        // isn't.
        HttpRequestManager::AddedLatency = c.secondReplyTakes;
        const auto next = Follow(Profiles().UpdateScreenName(c.second));
        Step();
        HttpRequestManager::AddedLatency = 0s;
        SetBackend({.losesRepliesOf = c.lost});
        WaitUntil([&] { return late->has_value(); });  // it was sent again
        SetBackend({});
        Step(70);
        EXPECT_TRUE(next->value().successful);
        // The service's answer comes first, because the player's own view is right only if it
        // agrees with it.
        EXPECT_EQ(AsSeenBy(bob)["ScreenName"], c.first);
        EXPECT_EQ(Profiles().Me()->screenName, c.first);
        PassTime(24h);  // a name may be changed five times a day
    }

    // Pictures end the other way round. Red is still waiting to be sent again when blue goes
    // through, and blue has to remain after red's call has ended too.
    SetBackend({.losesRequestsOf = "/Social/UpdateProfilePicture"});
    const auto late = Follow(Profiles().UploadCustomProfilePicture(Filled(Qt::red)));
    Step(0.1);
    SetBackend({});
    EXPECT_TRUE(Finish(Profiles().UploadCustomProfilePicture(Filled(Qt::blue))));
    EXPECT_FALSE(late->has_value());
    WaitUntil([&] { return late->has_value(); });
    Step(1);
    EXPECT_EQ(PictureOf(*Profiles().Me()), Filled(Qt::blue));
}

TEST_F(PlayersProfile, AnotherPlayersPictureShowsUntilItIsReported) {
    Open();
    Peer bob(Backend(), "Bob");
    bob.UploadPicture(EncodeToPng(Filled(Qt::blue)));
    const auto profile = Finish(Profiles().SearchForPlayers("Bob")).at(0);
    EXPECT_EQ(profile->LastSeenLocalized(), "Last seen just now");
    ASSERT_TRUE(profile->CanUseUploadedProfilePicture());

    const auto firstUrl = Finish(Profiles().GetCustomProfilePictureUrl(bob.Id()));
    // A second request gets the same address again as long as it is valid.
    EXPECT_EQ(Finish(Profiles().GetCustomProfilePictureUrl(bob.Id())), firstUrl);
    PassTime(48h);  // the address expires
    // Two days later the old address no longer works, so the picture appears only if a new one is
    // fetched.
    EXPECT_EQ(PictureOf(*profile), Filled(Qt::blue));

    EXPECT_TRUE(Finish(Profiles().ReportProfilePicture(bob.Id())));
    Restart();
    // The report has to outlive the restart, and even the profile object fetched before it must
    // now refuse the picture.
    EXPECT_FALSE(profile->CanUseUploadedProfilePicture());
}

TEST_F(PlayersProfile, FollowsPlayOnANewLevelAndOnLeaving) {
    Open();
    Peer bob(Backend(), "Bob");
    const auto score = [&](int value) {
        ActivePlayer().SetResourceValue(KnownETs::ScoreCurrency, value, GameTime::Now(),
                                        GrantContextType::LevelSyncing);
    };
    // Takes a step first, so that an update already under way can reach the service before Bob
    // asks.
    const auto seenScore = [&] {
        Step();
        return AsSeenBy(bob)["ProgressionScore"];
    };

    score(5);
    // Nothing asks for an update here: leaving the game has to send the score by itself, just as
    // the new level does below.
    LeaveFor(1);
    EXPECT_EQ(seenScore(), 5);

    score(6);
    ActivePlayer().Events().Deliver(PackModelEvent(schema::LevelUpModelEvent()));
    EXPECT_EQ(seenScore(), 6);

    score(7);
    // Without a new level, an update soon after the last one reports success but sends nothing. At
    // 290 seconds Bob still sees 6, and at 290 + 11 = 301 he sees 7.
    PassTime(290s);
    EXPECT_TRUE(Finish(ServiceLocator::GameProfileManager->UpdateProfileMeta(false)));
    EXPECT_EQ(seenScore(), 6);
    PassTime(11s);
    EXPECT_TRUE(Finish(ServiceLocator::GameProfileManager->UpdateProfileMeta(false)));
    EXPECT_EQ(seenScore(), 7);
}

TEST_F(PlayersProfile, OfflineThePlayerIsAloneAndNothingFails) {
    UseSocialOffline();
    Given([](Player& player) { player.ProgressWaves(20); });
    // Leaves time for whatever the game does at intervals, which has to cope without a service as
    // well.
    PassTime(11min);

    EXPECT_EQ(Profiles().Me()->screenName, "Offline Player");
    // Joined with "or" under one EXPECT_FALSE, so each of them has to be false.
    EXPECT_FALSE(Teams().Enabled() || Teams().HasRegistered() || ServiceLocator::Chat->Enabled());
    EXPECT_FALSE(Social().SocialNetworks() || Social().ProfileImageCache());
    EXPECT_FALSE(Finish(ServiceLocator::GameProfileManager->UpdateProfileMeta(true)));
    EXPECT_FALSE(Finish(Profiles().GetCustomProfilePictureUrl(1)));
    EXPECT_TRUE(Social().PushNotifs()->HasGrantedPerms());
}

TEST_F(PlayersProfile, AGameWhoseSocialServiceDoesNotAnswerSaysSo) {
    AllowError("");
    ExpectError("Failed to initialize social 1,001");
    Launch({.losesRequestsOf = "/Social/Init"});
    // The game never becomes playable here, so the test waits for the panic. The team service must
    // not have been created by then.
    WaitUntil([this] { return Game().IsPanicked(); });
    EXPECT_FALSE(ServiceLocator::Teams);
}

// The desktop network plays the part of the real one: the tests set whether the player agrees and
// who is logged in there, and count its dialogs.
class SocialNetworkLogin : public SocialTest {
protected:
    static FacebookBindings& Facebook() { return Social().SocialNetworks()->Facebook(); }

    // The same person on a new device, as far as the backend can tell.
    void StartOver() {
        // The identity has to go before the restart, or the game would come back with the same
        // account.
        ServiceLocator::UserAccountManager->DangerFlushLocalIdentity();
        Restart();
    }

    const FacebookBindings::Permissions permissions = Environment::FacebookTokenPermissions();
    DesktopSocialNetwork& network = DesktopForm<DesktopSocialNetwork>();
};

TEST_F(SocialNetworkLogin, ConnectsWhenThePlayerAgreesAndAsksOnlyOnce) {
    Open();
    network.PlayerAgrees = false;
    EXPECT_FALSE(Finish(Facebook().Connect(permissions, true)).playerApproved);
    EXPECT_FALSE(Facebook().IsConnected());

    network.PlayerAgrees = true;
    EXPECT_TRUE(Finish(Facebook().Connect(permissions, true)).successful);
    Finish(Facebook().Connect(permissions, true));
    // One dialog for the refusal and one for the consent. The third call found the account
    // connected and asked nothing.
    EXPECT_EQ(network.LoginDialogs, 2);
    Restart();
    // The connection belongs to the account and outlives the restart, but the login itself
    // doesn't.
    EXPECT_TRUE(Facebook().IsConnected());
    EXPECT_FALSE(Facebook().IsLoggedIn());

    StartOver();
    // The network user already belongs to the first account. The call succeeds in finding that
    // out, asks for confirmation and leaves the new account unconnected.
    const FacebookConnectResult taken = Finish(Facebook().Connect(permissions, false));
    EXPECT_TRUE(taken.successful && taken.requiresConfirm && taken.existingUser);
    EXPECT_FALSE(Facebook().IsConnected());
}

TEST_F(SocialNetworkLogin, ShowsThatItConnectsAndWaitsForNoDeadLine) {
    // The dialog's name tells whether the place is already open, and open is called only if it
    // isn't on top.
    struct Place {
        const char *dialog, *button;
        std::function<void()> open;
    };
    const Place places[] = {
        {"SettingsDialog", "connectButton", [&] { Tap("settingsButton"); }},
        {"LeaderboardDialog", "connectButton",
         [&] {
             // Runs on by itself, since the test still has to find and tap things in the dialog it
             // opens.
             TaskExtensions::WrapErrors(
                 LeaderboardDialog::Display(GameLeaderboardManager::ProgressionScoreBoard));
             WaitFor("FriendsTab");
             Tap("FriendsTab");
         }},
        {"FacebookConnectPromptDialog", "okButton",
         [&] { TaskExtensions::WrapErrors(FacebookConnectPromptDialog::Display()); }},
    };
    AllowError("after 3 attempts: 503");
    Open();
    for (const Place& place : places) {
        SCOPED_TRACE(place.dialog);
        const auto connect = [&](std::chrono::seconds latency = 0s) {
            if (TopDialog() != place.dialog) place.open();
            WaitFor(place.button);
            // Set once the place is open, so that opening it isn't slowed down as well.
            HttpRequestManager::AddedLatency = latency;
            Tap(place.button);
            Step(1);
        };
        network.PlayerAgrees = false;
        connect();
        EXPECT_FALSE(LoadingScreen::Shown() || Shows("Not connected")) << "the player called it off";

        network.PlayerAgrees = true;
        SetBackend({.losesRequestsOf = "/Social/SocialNetwork"});
        connect();
        EXPECT_TRUE(Shows("Not connected"));
        PressBack();
        SetBackend({});

        // The player either waits in the dialog or closes everything. The late answer has to count
        // in both cases.
        for (const bool isStillThere : {true, false}) {
            // The latency is static and would slow down later tests if this one ended early.
            const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
            connect(45s);
            EXPECT_TRUE(Shows("Looking for your friends"));
            // The answer takes 45 seconds. After 1 + 30 = 31 the game has stopped waiting and says
            // so, and after 31 + 20 = 51 the answer has come and must still connect the account.
            Step(30);
            EXPECT_TRUE(!LoadingScreen::Shown() && Shows("Not connected"));
            while (!isStillThere && !TopDialog().empty()) PressBack();
            // Meant for the requests that follow. The one under way is still unanswered, as the
            // next line checks.
            HttpRequestManager::AddedLatency = 0s;
            EXPECT_FALSE(Facebook().IsConnected());
            Step(20);
            EXPECT_TRUE(Facebook().IsConnected()) << "a late answer counts";
            EXPECT_FALSE(Shows("Not connected") || Find(place.button));

            // The account just connected keeps its network user, so a new account with the same
            // one would be told that it is taken.
            network.UserId += "7";  // somebody else begins anew
            StartOver();
        }
    }
}

TEST_F(SocialNetworkLogin, BringsAnAccountToANewDevice) {
    UseDeveloperBuild();  // which logs every line
    Open();
    const LogRecorder log;
    const std::int64_t me = ActivePlayer().Id();
    const FacebookLoginResult first = Finish(Facebook().LoginLimited(permissions));
    // The network user had no account yet, so the login joins it to the current one and switches
    // nothing.
    EXPECT_TRUE(first.successful && !first.didSwitchAccounts);
    EXPECT_TRUE(Facebook().IsLoggedIn() && Facebook().IsConnected());

    StartOver();
    ASSERT_NE(ActivePlayer().Id(), me);
    EXPECT_TRUE(Finish(Facebook().Login(permissions)).didSwitchAccounts);
    // The switch shows only after a restart, when the game loads the account that the login chose.
    Restart();
    EXPECT_EQ(ActivePlayer().Id(), me);
    EXPECT_EQ(Profiles().Me()->playerId, me);
    for (const auto& line : log.lines)
        EXPECT_EQ(line.message.find("robin@"), std::string::npos) << line.message;
}

TEST_F(SocialNetworkLogin, SoDoesEachOtherKeyToIt) {
    using Accounts = Services::Identity::UserAccountManager;
    using Use = QCoro::Task<Services::Identity::AccountResult> (*)(Accounts&);
    // Both steps are plain function pointers, so the lambdas can't capture anything. They get the
    // account manager as an argument, looked up again after each restart.
    struct Key {
        const char* name;
        Use attach, logIn;
    };
    // For Apple and Google one call does both: it attaches the key to the current account, or
    // switches to the account that has it. E-mail has a call for each.
    const Use apple = [](Accounts& accounts) { return accounts.ConnectWithApple("appletoken"); };
    const Use google = [](Accounts& accounts) { return accounts.ConnectWithGoogle("googletoken", "code"); };
    const Key keys[] = {
        {"Apple", apple, apple},
        {"Google", google, google},
        {"e-mail", [](Accounts& accounts) { return accounts.AttachEmail("ann@example.org", "toadstool"); },
         [](Accounts& accounts) { return accounts.LoginToUserAccount("ann@example.org", "toadstool"); }},
    };
    Open();
    const std::int64_t me = ActivePlayer().Id();
    for (const Key& key : keys) {
        SCOPED_TRACE(key.name);
        // The restart at the end of each round brings the first account back, so all three keys
        // are attached to the same one.
        ASSERT_TRUE(Finish(key.attach(*ServiceLocator::UserAccountManager)).successful);
        StartOver();
        EXPECT_TRUE(Finish(key.logIn(*ServiceLocator::UserAccountManager)).didSwitchAccounts);
        Restart();
        EXPECT_EQ(Profiles().Me()->playerId, me);
    }
}
