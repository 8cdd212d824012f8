import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

PanicPopup {
    id: popup

    visible: header.length > 0

    ScreenDim {}
    DialogCard {
        title: popup.isUpdate ? popup.header : Loc.alize(Loc.System, "panic_title")
        corner: IconButton {
            objectName: "panicCloseButton"
            visible: popup.buttonText.length > 0 && !popup.hasSecondaryAction
            art: "Icons/Close"
            tone: Theme.danger
            onClicked: popup.OnActionClicked()
        }

        Picture {
            size: 300
            art: popup.isUpdate ? "Icons/AppIcon" : "Enemies/Mothkin_0"

            Rectangle {  // covers the icon's sharp corners
                anchors { fill: parent; margins: -18 }
                visible: popup.isUpdate
                radius: Theme.radius + 18
                color: "transparent"
                border { width: 30; color: Theme.wood[1] }
            }
            Picture {
                anchors { right: parent.right; bottom: parent.bottom; margins: -1.5 * Theme.gap }
                visible: popup.isUpdate
                art: "Icons/Upgrade"
                size: 130
            }
        }
        LabelFace { text: popup.advice }
        TextButton {
            objectName: "panicButton"
            visible: popup.buttonText.length > 0
            text: popup.buttonText
            onClicked: popup.OnActionClicked()
        }
        // What a player may read out to support.
        ColumnLayout {
            visible: !popup.isUpdate
            spacing: 0

            Note { objectName: "panicHeader"; text: popup.header }
            Note { visible: popup.body !== popup.advice; text: popup.body }
        }
        DeveloperOnly { layout: "PanicButtons"; host: popup; isWanted: popup.visible }
    }
}
