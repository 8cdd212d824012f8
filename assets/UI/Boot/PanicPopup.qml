import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

PanicPopup {
    id: popup

    anchors.fill: parent
    visible: header.length > 0

    ScreenDim { MouseArea { anchors.fill: parent } }
    DialogCard {
        anchors.centerIn: parent
        title: popup.header

        LabelFace { width: parent.width; text: popup.body }
        TextButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: popup.buttonText.length > 0
            text: popup.buttonText
            onClicked: popup.OnActionClicked()
        }
    }
}
