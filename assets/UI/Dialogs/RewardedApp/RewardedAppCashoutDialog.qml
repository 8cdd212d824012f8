import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

RewardedAppCashoutDialog {
    id: dialog

    // Bound directly, the fields would lose what was typed whenever the dialog says `changed`.
    readonly property string prefilledName: storedName
    readonly property string prefilledEmail: storedEmail
    readonly property var keyboard: Qt.inputMethod

    function submit() {
        keyboard.hide()  // there is no room above it for what may be wrong
        OnCashoutClicked(name.typed, email.typed, emailAgain.typed)
    }

    component Caption: Note { Layout.bottomMargin: -Theme.smallGap; horizontalAlignment: Text.AlignLeft }
    component MailField: TextField {
        maximumLength: 254
        inputMethodHints: Qt.ImhEmailCharactersOnly
    }

    DialogCard {
        title: Loc.alize("cashout_button")
        closes: dialog

        ValueLabel { objectName: "amount"; text: dialog.usdBalance; lit: true; size: Theme.bannerSize; color: Theme.gain }
        LabelFace { text: Loc.alize("cashout_form_body") }
        Caption { text: Loc.alize("cashout_name") }
        TextField {
            id: name
            objectName: "nameField"
            maximumLength: 100
            text: dialog.prefilledName
            onAccepted: email.forceActiveFocus()
        }
        Caption { text: Loc.alize("cashout_email") }
        MailField {
            id: email
            objectName: "emailField"
            text: dialog.prefilledEmail
            onAccepted: emailAgain.forceActiveFocus()
        }
        Caption { text: Loc.alize("cashout_email_again") }
        MailField {
            id: emailAgain
            objectName: "emailAgainField"
            isWrong: dialog.errorText && typed !== email.typed
            onAccepted: dialog.submit()
        }
        LabelFace { objectName: "error"; visible: text; text: dialog.errorText; color: Theme.danger[2] }

        footer: TextButton { objectName: "withdrawButton"; text: Loc.alize("cashout_button"); onClicked: dialog.submit() }
    }
}
