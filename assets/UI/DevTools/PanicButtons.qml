import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

Row {
    id: buttons

    enabled: DeveloperTools.CanReset()
    spacing: Theme.gap

    TextButton {
        objectName: "deleteUserBlobButton"
        visible: buttons.parent?.host?.hasSecondaryAction ?? false
        text: Loc.alize(Loc.System, "delete_user_blob")
        tone: Theme.danger
        onClicked: DeveloperTools.OnDeleteUserBlobClicked()
    }
    TextButton {
        objectName: "resetButton"
        text: "Forget me"
        tone: Theme.danger
        onClicked: DeveloperTools.OnResetButtonClicked()
    }
}
