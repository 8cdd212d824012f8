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
        implicitWidth: plateRoom  // keeps its words over the page
        plateRoom: 216
        eventButtonID: "prestige"
        onClicked: prestige.OnClicked()
    }
}
