import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

PromotionCodeEntryDialog {
    id: dialog

    function submit() { if (field.typed.trim()) OnSubmitClicked(field.typed) }

    DialogCard {
        title: Loc.alize("promo_code_header")
        closes: dialog

        Picture { art: "Shop/GiftBox"; size: 260 }
        LabelFace { text: Loc.alize("promo_code_body") }
        TextField {
            id: field
            objectName: "codeField"
            focus: true
            maximumLength: 64
            font.capitalization: Font.AllUppercase
            placeholderText: Loc.alize("promo_code_placeholder")
            isWrong: dialog.error
            onAccepted: dialog.submit()
        }
        LabelFace { objectName: "error"; visible: text; text: dialog.error; color: Theme.danger[2] }

        footer: TextButton {
            objectName: "submitButton"
            enabled: field.typed.trim()
            text: Loc.alize("promo_code_submit")
            onClicked: dialog.submit()
        }
    }
}
