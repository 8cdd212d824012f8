import QtQuick
import UI.Hud
import Zedoza.Game

VillageButton {
    id: village

    HudButton {
        objectName: "villageButton"
        art: "Hud/Village"
        caption: Loc.alize("hud_village")
        isCalling: village.isCalling
        eventButtonID: "village"
        onClicked: village.OnClicked()
    }
}
