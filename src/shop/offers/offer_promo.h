#pragma once

#include <QCoroTask>
#include <QtQml/qqmlregistration.h>
#include <cstdint>

#include "ui/widgets/hud_button_layout.h"

namespace schema {
class LTOState;
class ShopItem;
}

namespace Zedoza::Game {

// The local player's limited-time offers. States and items are null where there is none.
namespace Offers {

// Starts the next one, unless one is running or was just bought.
QCoro::Task<> ActivateLTOIfRequired();

// Whether the catalog has the product, and the store sells it. What has left the catalog is retired, though
// still delivered to whoever has ordered it.
bool IsOnSale(std::int32_t productEtid);

// Of the catalog's visible items, the one that ends first.
const schema::ShopItem* GetOfferToSurface();

const schema::LTOState* GetLTOState(std::int32_t offerEtid);
const schema::LTOState* GetLTOStateFromShopItem(const schema::ShopItem& item);
const schema::ShopItem* GetShopItemFromLTOEtid(std::int32_t offerEtid);  // waits for prompts for one offer

}

// The HUD's badge of that offer.
class OfferPromo : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, promoText);
    SHOWN(QString, icon);      // an asset
    SHOWN(qint64, expiresOn);  // Unix seconds; 0: it has no end

public:
    // Opens the item's details.
    static void TriggerShopItemAction(const schema::ShopItem& item);

    bool CanShow() const override { return Offers::GetOfferToSurface(); }
    void Render() override;
    Q_INVOKABLE void OnClick();
};

class PiggyBankHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, amount);
    SHOWN(bool, isReminding);

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnClicked();
};

}
