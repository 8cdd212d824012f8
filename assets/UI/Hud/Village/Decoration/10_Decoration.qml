import QtQuick
import UI.Hud
import Zedoza.Game

DecorationHudButton {
    id: decoration

    featureEtid: Template.Decoration

    HudButton {
        objectName: "decorationButton"
        art: "Hud/Decoration"
        caption: Loc.alize("hud_decoration")
        eventButtonID: "decoration"
        onClicked: decoration.OnClick()
    }
}
