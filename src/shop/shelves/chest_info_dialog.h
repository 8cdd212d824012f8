#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace schema {
class ChestComponent;
class ShopItem;
}

namespace Zedoza::Game {

// What a chest of the shop can hold.
class ChestInfoDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, chestName);
    SHOWN(QString, chestIcon);  // an asset
    SHOWN(QString, frame);      // "gold", "platinum", "diamond"
    SHOWN(QVariantList, contents);
    SHOWN(QVariantList, guaranteed);

public:
    // The item is the content's.
    static QCoro::Task<> Display(const schema::ShopItem* item);
    void Show(const schema::ShopItem* item);

    // Null, with an error line, unless the item's first grant is a chest.
    static const schema::ChestComponent* GetChest(const schema::ShopItem& item);
    static QString GetChestName(const schema::ShopItem& item);  // of one that has a chest
    // Rarities such as "Epic" with their least number of cards, the rarest last.
    static std::vector<std::pair<QString, int>> GetGuarantees(const schema::ChestComponent& chest);
};

}
