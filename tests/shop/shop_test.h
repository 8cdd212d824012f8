/*
 * Runs the whole game against a desktop store that pays within 50 ms, until a test picks another
 * outcome. A test lays out the player with BeginAtWave, which returns once the purchase manager
 * has finished loading, and then buys through Manager or by pressing buttons. Store and Manager
 * look up their object at each call, so they can be used again after a restart. The dialog helpers
 * poll the screen, because a purchase ends some time after the tap.
 */
#pragma once

#include "battle/screen/hud_test.h"
#include "common/texts/number_text.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "platform/store/desktop_purchase_service.h"
#include "play/belongings.h"
#include "player/features/piggy_bank.h"
#include "runtime/tasks/await.h"
#include "shop/store/iap_manager.h"
#include "ui/loading_screen.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

// The whole game with a store in which the player pays without being asked.
class ShopTest : public HudTest {
protected:
    using Outcome = DesktopPurchaseService::Outcome;

    ShopTest() {
        Store().Purchasing = Outcome::Paid;
        Store().LoadTime = Store().PayTime = std::chrono::milliseconds(50);
        for (const char* everyday : {"Beginning purchase of", "Beginning IAP purchase of", "Buying ",
                                     "Offering account", "Attributing "})
            AllowError(everyday);
    }

    static DesktopPurchaseService& Store() { return DesktopForm<DesktopPurchaseService>(); }
    static IIAPManager& Manager() { return *ServiceLocator::IapManager; }

    // The change runs last, so it can override the waves, the gems and the timestamp.
    void BeginAtWave(int wave, int gems = 0, const std::function<void(Player&)>& change = [](Player&) {}) {
        Given([&](Player& player) {
            if (wave > 1) player.ProgressWaves(wave);
            SetAmount(player, KnownETs::PremiumCurrency, gems);
            player.SetTimestamp("first_wooden_chest", GameTime::Now());  // it was opened
            change(player);
        });
        WaitForStore();
    }
    void WaitForStore() {
        WaitUntil([] { return Manager().HasCompletedLoading(); });
        if (TopDialog() == "OfflineCoinsDialog") PressBack();
    }
    void ExpectFailure(const std::string& reason) {
        ExpectError(reason);
        AllowError("Failed to purchase");
    }

    int Hammers() { return Held(Etid("e_upgrade_currency")); }

    // What the content says.
    const schema::IAPComponent& Product(std::string_view name) {
        return ComponentsOf(ActivePlayer(), Etid(name)).iap();
    }
    std::string DollarsFor(std::string_view product) { return DollarText(Product(product).msrp_pennies()); }
    int EnoughSavings() {  // for the piggy bank to be sold
        return PiggyBank::GetComponent(ActivePlayer())->purchase_amount();
    }

    void Press(std::string_view name) {
        WaitFor(name);
        Tap(name);
    }
    void WaitForDialog(std::string_view name) {
        // Being on top is not enough: the dialog does not count while a loading screen is up.
        WaitUntil([&] { return TopDialog() == name && !IsWaiting(); });
    }
    void CloseChests() {
        // Each poll closes at most one dialog and looks again, so a chest that opens behind
        // another is closed as well.
        WaitUntil([this] {
            if (TopDialog() == "ChestOpenedDialog") PressBack();
            return TopDialog() != "ChestOpenedDialog";
        });
    }
    // Quicker than any finger: the second tap comes before anything could cover the button.
    void DoubleTap(std::string_view name, QQuickItem* within = nullptr) {
        // The button is looked up before the first tap, and the second click is emitted on it
        // directly.
        QQuickItem* button = Find(name, within);
        Tap(name, within);
        QMetaObject::invokeMethod(button, "clicked");
    }

    bool IsWaiting() const { return SceneBindings::Instance()->findChild<LoadingScreen*>(); }
};

}
