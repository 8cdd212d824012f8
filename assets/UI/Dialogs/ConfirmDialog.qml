import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ConfirmDialog {
    id: dialog

    DialogCard {
        title: dialog.header

        RichLabel { markup: dialog.body }

        footer: [
            TextButton {
                objectName: "cancelButton"
                text: dialog.cancelText
                tone: Theme.wood
                onClicked: dialog.OnCancelClicked()
            },
            TextButton {
                objectName: "confirmButton"
                text: dialog.confirmText
                tone: dialog.isWarning ? Theme.danger : Theme.go
                onClicked: dialog.OnConfirmClicked()
            }
        ]
    }
}
