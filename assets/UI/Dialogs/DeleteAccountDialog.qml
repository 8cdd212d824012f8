import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

DeleteAccountDialog {
    id: dialog

    inputText: field.typed

    DialogCard {
        title: Loc.alize(Loc.Embedded, "deleteaccountdialog_header")

        RichLabel { markup: Loc.alize(Loc.Embedded, "deleteaccountdialog_body", { word: dialog.deleteWord }) }
        TextField {
            id: field
            objectName: "deleteWordField"
            maximumLength: 40
            inputMethodHints: Qt.ImhNoPredictiveText
        }

        footer: RowLayout {
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.margin

            TextButton {
                objectName: "cancelButton"
                text: Loc.alize("confirm_delete_account_cancel")
                tone: Theme.wood
                onClicked: dialog.OnCancelClicked()
            }
            TextButton {
                objectName: "deleteButton"
                text: dialog.deleteWord
                tone: Theme.danger
                enabled: dialog.canDeleteAccount
                onClicked: dialog.OnDeleteAccountClicked()
            }
        }
    }
}
