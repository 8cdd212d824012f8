#pragma once

#include "shop/shelves/shop_shelf_layout.h"

namespace Zedoza::Game {

// The shop within the battle: all shelves below each other, as they are at the moment.
class ShopMenu : public ScreenItem, private ShopFront {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* container MEMBER container_)

protected:
    void componentComplete() override;

private:
    void RefreshShop();

    void OnBuyWithResources(const schema::ShopItem& item) override { BuyWithResources(&item); }
    void OnBuyWithIap(const schema::ShopItem& item) override { BuyWithIap(&item); }
    void OnSubscribe(const schema::ShopItem&) override { Subscribe(); }
    ScreenTask BuyWithResources(const schema::ShopItem* item);
    ScreenTask BuyWithIap(const schema::ShopItem* item);
    ScreenTask Subscribe();

    QQuickItem* container_ = this;
    std::vector<ShopView::Shelf> shelves_;
};

}
