#pragma once

#include "shop/shelves/shop_shelf_layout.h"

namespace Zedoza::Game {

// Costs nothing but a sign-up with the partner's offer wall, and leaves the shelf after it.
class ShopOfferWallView : public ShopItemViewBase {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, rewardIcon);
    SHOWN(QString, rewardLabel);

public:
    void OnPurchaseClicked() override { SignUp(); }

private:
    void Render() override;
    ScreenTask SignUp();
};

}
