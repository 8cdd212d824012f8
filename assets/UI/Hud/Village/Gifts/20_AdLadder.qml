import QtQuick
import UI.Hud
import Zedoza.Game

AdLadderHUDButton {
    id: ladder

    featureEtid: Template.AdLadder

    HudButton {
        objectName: "adLadderButton"
        art: "Icons/Video"
        caption: Loc.alize("hud_ad_ladder")
        isCalling: ladder.hasFreeReward
        eventButtonID: "ad_ladder"
        onClicked: ladder.OnClicked()
    }
}
