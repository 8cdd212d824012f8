import QtQuick
import UI.Social
import UI.Widgets
import Zedoza.Game

EditScreenNameDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("screen_name_header")
        closes: dialog

        NameField {
            id: name
            originalText: dialog.originalText
            errorText: dialog.errorText
            onAccepted: dialog.OnSubmitClicked(typed)
        }

        footer: TextButton { objectName: "saveButton"; text: Loc.alize("profile_save"); onClicked: dialog.OnSubmitClicked(name.typed) }
    }
}
