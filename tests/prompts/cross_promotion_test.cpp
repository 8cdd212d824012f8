/*
 * Follows a promotion for another game from the backend's JSON to the dialog, the reward and the
 * opened address. The first test uses the promotion that the backend serves by itself, the others
 * replace it through Promote and bring it up with Show. Between them they check how long a
 * dismissed promotion rests, that a slow or absent picture does not keep the player waiting, and
 * that faulty data is turned down.
 */
#include <QScopeGuard>
#include <nlohmann/json.hpp>

#include "ads/advert_game.h"
#include "content/templates/known_ets.h"
#include "platform/addresses/desktop_address_opener.h"
#include "player/player.h"
#include "presentation/pictures/image_cache.h"
#include "prompts/cross_promotion/x_promo.h"
#include "prompts/interstitial_planner.h"
#include "runtime/clock/game_time.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct CrossPromotion : AdvertGame {
    int Gems() { return ActivePlayer().GetResourceValue(KnownETs::PremiumCurrency, GameTime::Now(), false); }

    // The backend's only promotion: a plain one with these changes.
    void Promote(const std::string& changes) {
        Json payload = {{"Prefab", "UI/Promotions/XPromoDialog"},
                        {"ActionUrl", "https://localhost/other"},
                        {"SplashImage", "https://" + Backend().Host() + "/Promotions/LanternFerry.png"}};
        // Top-level keys in the changes replace those above or are added to them, so "{}" leaves
        // the plain promotion.
        payload.update(ParseJson(changes));
        // A fresh id makes each one a new promotion, which the dismissal of an earlier one does
        // not hold back. The payload is itself JSON, packed as text inside the outer JSON.
        const Json promotion = {
            {"Id", ++id}, {"StartTime", 1}, {"EndTime", 4'000'000'000}, {"JsonPayload", payload.dump()}};
        ServiceLocator::XPromo->Init(Json::array({promotion}).dump());
        ServiceLocator::XPromo->OnPlayerLoaded();
    }
    void Show() {
        // If no prompt is due, value() throws and the test fails here, not at a later wait.
        TaskExtensions::WrapErrors(InterstitialPlanner::Display(
            InterstitialPlanner::GetPrompt(KnownETs::FeatureXPromo, "test").value()));
    }

    std::vector<std::string>& opened = DesktopForm<DesktopAddressOpener>().Opened;
    int id = 100;
};

}

TEST_F(CrossPromotion, RestsAfterItWasDismissedPaysOnceAndNeverReturns) {
    OpenAtWave(44);
    AllowPrompts();
    // The prompts are allowed beforehand, so the new start brings up the promotion without a call
    // to Show.
    Restart();
    WaitFor("splash");
    Picture("CrossPromotion");
    const int gems = Gems();
    Tap("closeButton");
    EXPECT_FALSE(ServiceLocator::XPromo->GetXPromo());

    // By now the rest that follows a dismissal is over, and the same promotion may be shown again.
    PassTime(73h);
    Show();
    WaitFor("splash");
    Tap("okButton");
    EXPECT_EQ(Gems(), gems + 20);
    EXPECT_EQ(opened, std::vector<std::string>{"https://localhost/store/lantern-ferry"});

    Restart();
    // The same wait as before brings nothing this time, because the promotion was accepted and not
    // merely dismissed.
    PassTime(73h);
    EXPECT_FALSE(ServiceLocator::XPromo->GetXPromo());
    EXPECT_EQ(Gems(), gems + 20);
}

TEST_F(CrossPromotion, HoldsNobodyUpForItsPicture) {
    OpenAtWave(44);
    Promote("{}");
    WaitsForReplies = false;
    HttpRequestManager::AddedLatency = 28s;
    // The latency is static and would slow down later tests. The guard resets it even if an
    // assertion ends this one early.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    AllowError("splash image");
    // First the player presses back after one second, and a tenth of a second later the village is
    // there. Then the player just waits, and after six seconds the game gives up on a picture that
    // needs 28.
    for (const bool isDismissed : {true, false}) {
        ServiceLocator::ImageCache->EnableCache = false;  // the first download ends as time passes
        Show();
        Step(1);
        EXPECT_FALSE(IsOnScreen("settingsButton"));
        if (isDismissed) PressBack();
        Step(isDismissed ? 0.1 : 5);
        EXPECT_TRUE(IsOnScreen("settingsButton"));
        PassTime(73h);
        Promote("{}");
    }
}

TEST_F(CrossPromotion, WhatIsWrongWithOneHarmsNobody) {
    AllowError("XPromoManager");
    OpenAtWave(44);
    // Each entry spoils one thing in an otherwise valid promotion: the dialog to open, the
    // country, or the subject or amount of the reward.
    for (const char* changes :
         {R"({"Prefab": "../../etc/Dialog"})", R"({"Prefab": "UI/Dialogs/AccountDeletedDialog"})",
          R"({"Countries": ["DE"]})", R"({"Rewards": [{"grantSubjectId": "e_nothing", "grantAmount": 1}]})",
          R"({"Rewards": [{"grantSubjectId": "e_ad_bar", "grantAmount": 1}]})",
          R"({"Rewards": [{"grantSubjectId": "e_coins", "grantAmount": -5}]})"}) {
        Promote(changes);
        EXPECT_FALSE(ServiceLocator::XPromo->GetXPromo()) << changes;
    }

    // Germany alone kept the promotion away above, and with the US in the list it is shown. Its
    // button still must not open a local file.
    Promote(R"({"ActionUrl": "file:///etc/passwd", "Countries": ["DE", "US"]})");
    Show();
    WaitFor("splash");
    EXPECT_FALSE(Find("rewardBadge") || Find("rewardLine"));
    Tap("okButton");
    EXPECT_TRUE(opened.empty());

    AllowError("");
    ExpectError("Failed to load splash image for xpromo");
    // The host is right but the picture is not there, so the error is reported and the player ends
    // up in the village.
    Promote(Text(R"({"SplashImage": "https://)", Backend().Host(), R"(/Promotions/Gone.png"})"));
    Show();
    WaitFor("settingsButton");
}
