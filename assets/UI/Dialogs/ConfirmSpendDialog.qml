import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ConfirmSpendDialog {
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
                text: dialog.cancelText
                tone: Theme.calm
                onClicked: dialog.OnCancelClicked()
            }
            TextButton {
                text: dialog.costText
                tone: dialog.canAfford ? Theme.gold : Theme.danger
                onClicked: dialog.OnConfirmClicked()
            }
        }
    }
}
