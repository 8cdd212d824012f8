import QtQuick
import UI.Kit
import UI.Shop
import Zedoza.Game

ShopItemViewBase {
    id: item

    width: Math.floor(((parent?.width ?? 0) - 2 * Theme.smallGap) / 3)
    height: 675

    ItemTile {
        view: item
        tone: Theme.moss
        pictureHeight: 350

        Note { text: item.itemDesc }
    }
}
