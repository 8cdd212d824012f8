import QtQuick
import UI.Hud
import Zedoza.Game

ScratchCardHUDButton {
    id: card

    featureEtid: 164935

    HudButton {
        objectName: "scratchCardButton"
        art: "Promotions/ScratchCard"
        caption: Loc.alize("hud_scratch_card")
        eventButtonID: "scratch_card"
        onClicked: card.OnClicked()
    }
}
