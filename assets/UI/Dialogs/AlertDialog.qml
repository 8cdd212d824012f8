import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AlertDialog {
    id: dialog

    DialogCard {
        title: dialog.header

        RichLabel { markup: dialog.body }

        footer: TextButton {
            objectName: "okButton"
            text: dialog.buttonText
            onClicked: dialog.OnOkClicked()
        }
    }
}
