import QtQuick
import UI.Kit
import UI.Shop
import Zedoza.Game

GearsLayoutItem {
    id: item

    width: Math.floor(((parent?.width ?? 0) - 2 * Theme.smallGap) / 3)
    height: 630

    ItemTile { view: item; tone: Theme.dusk; pictureHeight: 350 }
}
