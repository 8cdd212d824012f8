import QtQuick
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

PlayerDetailsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("player_profile_header")
        closes: dialog

        ProfileFacts {
            profile: dialog.profile
            name: dialog.profile.fullName

            ProfileEmblem {
                objectName: "teamEmblem"
                anchors { left: parent.right; bottom: parent.bottom; leftMargin: -1.5 * Theme.margin }
                profile: dialog.profile
                size: 170

                GameButton { anchors.fill: parent; onClicked: dialog.OnTeamsClicked() }
            }
        }

        footer: TextButton {
            objectName: "okButton"
            text: Loc.alize(Loc.Embedded, "buttontext_ok")
            onClicked: dialog.OnOkClicked()
        }
    }
}
