import QtQuick
import UI.Hud
import Zedoza.Game

DecorationHudButton {
    id: decoration

    featureEtid: 120325

    HudButton {
        objectName: "decorationButton"
        art: "Hud/Decoration"
        caption: Loc.alize("hud_decoration")
        eventButtonID: "decoration"
        onClicked: decoration.OnClick()
    }
}
