import QtQuick
import UI.Hud
import UI.Social
import Zedoza.Game

ProfileHUDButton {
    id: me

    HudButton {
        objectName: "profileButton"
        caption: Loc.alize("player_profile_header")
        eventButtonID: "profile"
        onClicked: me.OnClick()

        Avatar { anchors { centerIn: parent; verticalCenterOffset: 4 } portrait: me.profile.portrait; size: 116 }
    }
}
