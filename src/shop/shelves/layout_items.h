#pragma once

#include "shop/shelves/shop_shelf_layout.h"

namespace Zedoza::Game {

// Several goods for one price, perhaps for a limited time.
class BundleLayoutItem : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QVariantList, items);
    SHOWN(qint64, expiresOn);  // Unix seconds; 0: it has no end

public:
    Q_INVOKABLE void OnClickFrame();

private:
    void Render() override;
    void Refresh() override;
};

// Costs gems, a wait, either of the two, or a video.
class ChestLayoutItem : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, cardsText);
    SHOWN(QString, guaranteedText);
    SHOWN(QString, guaranteedRarity);  // "Epic"
    SHOWN(QString, timerText);

public:
    Q_INVOKABLE void ShowChestInfoDialog();

private:
    void Render() override;
    void Refresh() override;
    void UpdateAdChestTimer();
    void UpdateTimestampChest();
};

// Packs that go by their amount: "500 Gems", "150 Hammers".
class GemsLayoutItem : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT

private:
    void Render() override;
};

class GearsLayoutItem : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT

private:
    void Render() override;
};

// Leads to the subscription.
class SubscriptionLayoutItem : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, bannerTextTop);
    SHOWN(QString, bannerTextBottom);

public:
    void OnPurchaseClicked() override { front_->OnSubscribe(*item_); }

private:
    void Render() override;
};

}
