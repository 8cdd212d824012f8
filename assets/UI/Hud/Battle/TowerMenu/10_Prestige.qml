import QtQuick
import UI.Hud
import Zedoza.Game

PrestigeButton {
    id: prestige
    featureEtid: 53247

    HudButton {
        objectName: "prestigeButton"
        art: "Icons/Scroll"
        caption: Loc.alize("hud_prestige")
        eventButtonID: "prestige"
        onClicked: prestige.OnClicked()
    }
}
