import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Teams
import UI.Widgets
import Zedoza.Game

TeamInfoDialog {
    id: dialog

    TeamInfoCard {
        info: dialog

        RowLayout {
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.gap

            TextButton {
                objectName: "editRosterButton"
                Layout.fillWidth: true
                text: dialog.rosterLabel
                tone: Theme.calm
                onClicked: dialog.OnEditRosterClicked()
            }
            TextButton {
                objectName: "editTeamButton"
                Layout.fillWidth: true
                visible: dialog.canEdit
                art: "Icons/Quill"
                text: Loc.alize("guild_edit")
                tone: Theme.calm
                onClicked: dialog.OnEditTeamClicked()
            }
        }
    }
}
