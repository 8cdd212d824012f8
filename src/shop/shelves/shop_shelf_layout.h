#pragma once

#include <QtQml/qqmlregistration.h>

#include "shop/store/shop_manager.h"
#include "ui/items/screen_item.h"
#include "ui/widgets/price.h"

// The shop menu of the battle and the full shop show the same shelves. Content names the layout of each shelf
// and of each item.
namespace Zedoza::Game {

// The screen that holds the shelves, and hears of the taps.
class ShopFront {
public:
    virtual void OnBuyWithResources(const schema::ShopItem& item) = 0;
    virtual void OnBuyWithIap(const schema::ShopItem& item) = 0;
    virtual void OnSubscribe(const schema::ShopItem& item) = 0;

protected:
    ~ShopFront() = default;

    // After a purchase the next tap waits so long: a double tap on a free chest must not pay for a second
    // one.
    static constexpr std::chrono::milliseconds PauseAfterPurchase{400};
};

// Any item: its name, picture, badges and price. The kinds that show more are in layout_items.h.
class ShopItemViewBase : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, itemDesc);
    SHOWN(QString, icon);    // an asset
    SHOWN(QString, ribbon);  // "Best value", or else "Most popular"

public:
    // The front must outlive the view.
    void Setup(const schema::ShopItem& item, ShopFront& front);
    Q_INVOKABLE virtual void OnPurchaseClicked();

protected:
    SHOWN(QString, itemName);
    SHOWN(QString, bonus);  // "3× value", or else "+23%"
    SHOWN(Price, price);    // without a kind: it has none

    virtual void Render();   // once
    virtual void Refresh();  // what changes with the player, the clock and the store

    const GrantList& Goods() const;  // its product's, else its own
    void RenderBonus();

    const schema::ShopItem* item_ = nullptr;
    ShopFront* front_ = nullptr;

private:
    bool HasPrice() const;

    bool hasPrice_ = false;
};

class ShopShelfLayout : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* layoutContainer MEMBER layoutContainer_)
    SHOWN(QString, heading);  // none where a tab names the shelf

public:
    // Made in the parent, with a view for each item; null, with an error line, for a shelf without a layout.
    // So that no frame waits for a whole shop, the views come `turn` frames later, or when it comes out of
    // hiding.
    static ShopShelfLayout* Create(const ShopView::Shelf& shelf, QQuickItem& parent, ShopFront& front,
                                   int turn);
    static QString NameOf(const ShopView::Shelf& shelf);

    void SetHeading(QString heading);
    void Restock(const ShopView::Shelf& shelf);  // where an item has come or gone

private:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    ScreenTask StockInTurn(int turn);
    void Stock();

    std::vector<const schema::ShopItem*> items_;
    bool isStocked_ = false;
    ShopFront* front_ = nullptr;
    QQuickItem* layoutContainer_ = this;
};

}
