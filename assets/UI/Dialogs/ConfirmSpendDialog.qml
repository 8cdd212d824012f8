import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ConfirmSpendDialog {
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
                text: dialog.costText
                textColor: dialog.canAfford ? "white" : Theme.tooHighToSpend
                tone: dialog.canAfford ? Theme.gold : Theme.paleGold
                onClicked: dialog.OnConfirmClicked()
            }
        ]
    }
}
