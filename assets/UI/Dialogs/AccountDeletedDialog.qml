import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AccountDeletedDialog {
    id: dialog

    DialogCard {
        title: Loc.alize(Loc.System, "account_deleted_header")

        LabelFace { text: Loc.alize(Loc.System, "account_deleted_body") }

        footer: TextButton {
            objectName: "startOverButton"
            text: Loc.alize(Loc.System, "account_deleted_button")
            onClicked: dialog.OnStartOverClicked()
        }
    }
}
