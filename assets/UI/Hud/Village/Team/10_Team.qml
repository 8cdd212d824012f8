import QtQuick
import UI.Hud
import UI.Social
import Zedoza.Game

TeamHUDButton {
    id: team

    HudButton {
        objectName: "teamButton"
        art: team.emblem ? "" : "Hud/Team"
        caption: Loc.alize("hud_team")
        badge: team.badge
        eventButtonID: "team"
        onClicked: team.OnClick()

        Emblem { visible: name; name: team.emblem; size: parent.width }
    }
}
