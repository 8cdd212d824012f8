import QtQuick
import UI.Hud
import Zedoza.Game

ProgressiveHUDButton {
    id: offer

    HudButton {
        objectName: "progressiveOfferButton"
        art: "Shop/Trail"
        caption: offer.label
        isCalling: offer.isFree
        eventButtonID: "progressive_offer"
        onClicked: offer.OnClicked()
    }
}
