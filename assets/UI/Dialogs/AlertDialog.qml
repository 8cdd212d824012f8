import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AlertDialog {
    id: dialog

    DialogCard {
        anchors.centerIn: parent
        title: dialog.header

        LabelFace {
            width: parent.width
            text: dialog.body
        }
        TextButton {
            objectName: "okButton"
            anchors.horizontalCenter: parent.horizontalCenter
            text: dialog.buttonText
            onClicked: dialog.OnOkClicked()
        }
    }
}
