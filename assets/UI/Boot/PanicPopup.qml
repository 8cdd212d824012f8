import QtQuick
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
            art: popup.isUpdate ? "Icons/Chest" : "Enemies/Mothkin_0"
        }
        LabelFace { text: popup.advice || popup.body }
        // What a player may read out to support.
        Note { visible: popup.advice; text: popup.body }
        Note {
            objectName: "panicHeader"
            visible: !popup.isUpdate
            text: popup.header
        }
        DeveloperOnly { layout: "PanicButtons"; host: popup; isWanted: popup.visible }

        footer: TextButton {
            objectName: "panicButton"
            visible: popup.buttonText.length > 0
            text: popup.buttonText
            onClicked: popup.OnActionClicked()
        }
    }
}
