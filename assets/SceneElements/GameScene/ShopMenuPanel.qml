import QtQuick
import UI.Shop
import Zedoza.Game

BattlePanel {
    id: shop

    PanelSlide {
        panel: shop
        sourceComponent: ShopMenuPage { closes: shop }
    }
}
