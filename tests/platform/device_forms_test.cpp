// A device's own form may break its word. That doesn't cost the player the game.

#include "ads/display/ad_presenters.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "platform/consent/desktop_consent_platform.h"
#include "platform/notifications/desktop_notification_center.h"
#include "platform/push/desktop_push_messaging.h"
#include "platform/social_network/desktop_social_network.h"
#include "play/belongings.h"
#include "play/game_test.h"

namespace Zedoza::Game {

using DeviceForms = GameTest;

// Show reports the failure before it returns, so the game's handler runs while the caller is still
// inside its own call. The player must get a message, and no video may count as running
// afterwards.
TEST_F(DeviceForms, ThatTellFromWithinACallGiveTheGameBack) {
    struct Hasty : DesktopAdMediation {
        void Show(AdKind kind, const std::string& adUnitId) override {
            OnAdEvent.Raise({AdEvent::Type::DisplayFailed, kind, adUnitId});
        }
    };
    // The form is exchanged before Open, so that the game starts on it.
    AdMediation::Use(std::make_unique<Hasty>());
    ExpectError("Rewarded video failed to display");
    AllowError("Failed displaying ad");
    Open();
    TaskExtensions::WrapErrors(SpawnRewardedVideo::Spawn({true, "test"}, "ad_bag", "e_coins", 5));
    WaitUntil([this] { return Shows("No video just now"); });
    EXPECT_FALSE(IsVideoAdRunning());
}

TEST_F(DeviceForms, ThatThrowLeaveTheGamePlayableAndSaved) {
    // Shared by the forms below. Being static, it can be called from the local structs without a
    // capture.
    static const auto fail = [] { throw std::runtime_error("no web view"); };
    struct Ads : DesktopAdMediation {
        void Initialize(Options) override { fail(); }
    };
    struct Push : DesktopPushMessaging {
        void SetTokenRegistrationOnInit(bool) override { fail(); }
        // fail() throws, so std::abort() is never reached; as it doesn't return, it spares the
        // function a return value. Without a co_await or co_return this is no coroutine, so the
        // exception leaves the call itself instead of waiting in the task.
        QCoro::Task<> Subscribe(std::string) override { fail(), std::abort(); }
    };
    struct Reminders : DesktopNotificationCenter {
        void RegisterChannel(NotificationChannel) override { fail(); }
        std::int32_t Send(LocalNotification, const std::string&) override { fail(), std::abort(); }
        void CancelAllScheduled() override { fail(); }
    };
    struct Friends : DesktopSocialNetwork {
        QCoro::Task<> Init(std::string, std::string) override { fail(), std::abort(); }
    };
    struct Consent : DesktopConsentPlatform {
        Outcome LoadAndShowConsentFormIfRequired() override { fail(), std::abort(); }
    };
    AdMediation::Use(std::make_unique<Ads>());
    PushMessaging::Use(std::make_unique<Push>());
    NotificationCenter::Use(std::make_unique<Reminders>());
    SocialNetworkSdk::Use(std::make_unique<Friends>());
    AllowError("Failed to Initialize the Facebook SDK");
    ExpectError("no web view");
    Open();
    // One tower is bought while the forms fail, and it has to be saved before Kill for the last
    // check to find it.
    TapBuyButton();
    LeaveFor(1);
    Kill();

    // Consent gets a launch of its own. Reset comes after Use because it goes to whichever form is
    // current.
    ConsentPlatform::Use(std::make_unique<Consent>());
    ConsentPlatform::Current().Reset();
    Open();
    EXPECT_EQ(Towers(), 1);
}

}
