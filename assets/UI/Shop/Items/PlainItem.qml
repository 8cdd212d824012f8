import QtQuick
import UI.Kit
import UI.Shop
import Zedoza.Game

ShopItemViewBase {
    id: item

    width: Math.floor(((parent?.width ?? 0) - 2 * Theme.smallGap) / 3)
    height: 575

    ItemTile {
        view: item
        tone: Theme.moss

        Note { text: item.itemDesc }
    }
}
