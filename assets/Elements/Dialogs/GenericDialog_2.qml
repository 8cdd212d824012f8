import QtQuick
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

// The developers' sample of an alert in a layout of its own.
AlertDialog {
    id: dialog

    DialogCard {
        title: dialog.header
        closes: dialog

        Picture { art: "Icons/Wrench"; size: 200 }
        LabelFace { text: dialog.body }

        footer: TextButton { objectName: "okButton"; text: dialog.buttonText; onClicked: dialog.OnOkClicked() }
    }
}
