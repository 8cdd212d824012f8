import QtQuick
import UI.Hud
import Zedoza.Game

PrestigeButton {
    id: prestige
    featureEtid: Template.Prestige

    HudButton {
        objectName: "prestigeButton"
        art: "Icons/Scroll"
        caption: Loc.alize("hud_prestige")
        plateRoom: 190  // to the edge of the screen
        eventButtonID: "prestige"
        onClicked: prestige.OnClicked()
    }
}
