import QtQuick
import UI.Hud
import Zedoza.Game

VillageButton {
    id: village

    HudButton {
        objectName: "villageButton"
        art: "Hud/Village"
        caption: Loc.alize("hud_village")
        eventButtonID: "village"
        onClicked: village.OnClicked()
    }
}
