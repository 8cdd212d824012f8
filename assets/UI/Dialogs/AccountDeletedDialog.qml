import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AccountDeletedDialog {
    id: dialog

    DialogCard {
        anchors.centerIn: parent
        title: Loc.alize(Loc.System, "account_deleted_header")

        LabelFace {
            width: parent.width
            text: Loc.alize(Loc.System, "account_deleted_body")
        }
        TextButton {
            objectName: "startOverButton"
            anchors.horizontalCenter: parent.horizontalCenter
            text: Loc.alize(Loc.System, "account_deleted_button")
            onClicked: dialog.OnStartOverClicked()
        }
    }
}
