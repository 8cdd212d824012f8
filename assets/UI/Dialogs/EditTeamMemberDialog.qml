import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

EditTeamMemberDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("guild_member_header")
        closes: dialog

        ProfileFacts { profile: dialog.profile; name: dialog.profile.name }
        RowLayout {
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.gap

            TextButton {
                objectName: "makeLeaderButton"
                visible: dialog.canMakeLeader
                Layout.fillWidth: true
                art: "Icons/Crown"
                text: Loc.alize("abdicate_button")
                onClicked: dialog.OnMakeLeaderClicked()
            }
            TextButton {
                objectName: "kickButton"
                visible: dialog.canKick
                Layout.fillWidth: true
                text: Loc.alize("kick_player_button")
                tone: Theme.danger
                onClicked: dialog.OnKickPlayerClicked()
            }
        }

        footer: TextButton {
            objectName: "okButton"
            text: Loc.alize(Loc.Embedded, "buttontext_ok")
            tone: Theme.wood
            onClicked: dialog.OnOkClicked()
        }
    }
}
