#pragma once

#include "shop/shelves/shop_shelf_layout.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/hud_button_layout.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Game {

// Why the shop was opened. It looks the same for all.
enum class ShoppingContext { Default, PremiumCurrency, Coins, Ads, OOR };

struct ShopPurchaseResult {
    bool DidPurchase = false;
};

// The full shop: a tab for each shelf that was there when it opened.
class ShopDialog : public AnsweringDialog<ShopPurchaseResult>, private ShopFront {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TabContainer* tabs MEMBER tabs_)
    Q_PROPERTY(QQuickItem* viewContainer MEMBER viewContainer_)
    SHOWN(bool, takesPromoCodes);

public:
    static QCoro::Task<ShopPurchaseResult> Display(ShoppingContext context = ShoppingContext::Default);
    static QCoro::Task<> PromptForPromoCode();

    // After this dialog or the battle's shop menu has closed.
    static inline Subscribers<> OnShopClosed;

    void Show();
    void OnEscapePressed() override;
    Q_INVOKABLE void OnPromoCodeTapped();

private:
    void BuildAllViews();
    void RestockActiveTab();

    void OnBuyWithResources(const schema::ShopItem& item) override { BeginPurchase(&item); }
    void OnBuyWithIap(const schema::ShopItem& item) override { BeginIAPPurchase(&item); }
    void OnSubscribe(const schema::ShopItem& item) override { BeginUpsell(&item); }
    ScreenTask BeginPurchase(const schema::ShopItem* item);
    ScreenTask BeginIAPPurchase(const schema::ShopItem* item);
    ScreenTask BeginUpsell(const schema::ShopItem* item);
    ScreenTask BeginSubscriptionPrompt();

    TabContainer* tabs_ = nullptr;
    QQuickItem* viewContainer_ = this;
};

// Stands before the village's shop.
class ShopHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, hasFreeChest);

public:
    void Render() override;
    Q_INVOKABLE void OnClicked() { TaskExtensions::WrapErrors(ShopDialog::Display()); }
};

}
