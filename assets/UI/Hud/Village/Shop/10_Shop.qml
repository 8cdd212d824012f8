import QtQuick
import UI.Hud
import Zedoza.Game

ShopHUDButton {
    id: shop

    HudButton {
        objectName: "villageShopButton"
        art: "Hud/Shop"
        caption: Loc.alize("hud_shop")
        isCalling: shop.hasFreeChest
        eventButtonID: "village_shop"
        onClicked: shop.OnClicked()
    }
}
