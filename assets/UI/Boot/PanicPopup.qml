import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

PanicPopup {
    id: popup

    visible: header.length > 0

    ScreenDim { MouseArea { anchors.fill: parent } }
    DialogCard {
        anchors.centerIn: parent
        title: popup.isUpdate ? popup.header : Loc.alize(Loc.System, "panic_title")
        corner: IconButton {
            visible: popup.buttonText.length > 0
            art: "Icons/Close"
            tone: Theme.danger
            onClicked: popup.OnActionClicked()
        }

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 300
            height: width
            art: popup.isUpdate ? "Icons/Chest" : "Enemies/Mothkin_0"
        }
        LabelFace {
            width: parent.width
            text: popup.body
        }
        TextButton {
            objectName: "panicButton"
            anchors.horizontalCenter: parent.horizontalCenter
            visible: popup.buttonText.length > 0
            text: popup.buttonText
            onClicked: popup.OnActionClicked()
        }
        // What a player may read out to support.
        LabelFace {
            objectName: "panicHeader"
            visible: !popup.isUpdate
            width: parent.width
            text: popup.header
            color: Theme.inkSoft
            font.pixelSize: Theme.captionSize
            wrapMode: Text.WrapAtWordBoundaryOrAnywhere
        }
    }
}
