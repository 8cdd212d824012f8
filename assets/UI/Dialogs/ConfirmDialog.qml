import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ConfirmDialog {
    id: dialog

    DialogCard {
        anchors.centerIn: parent
        title: dialog.header

        LabelFace {
            width: parent.width
            text: dialog.body
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap

            TextButton {
                objectName: "cancelButton"
                text: dialog.cancelText
                tone: Theme.calm
                onClicked: dialog.OnCancelClicked()
            }
            TextButton {
                objectName: "confirmButton"
                text: dialog.confirmText
                tone: dialog.isWarning ? Theme.danger : Theme.go
                onClicked: dialog.OnConfirmClicked()
            }
        }
    }
}
