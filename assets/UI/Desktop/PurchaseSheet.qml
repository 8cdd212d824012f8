import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Answers "pay" or "cancel".
Item {
    id: sheet

    required property string productId
    required property string price
    required property int periodDays
    required property int trialDays
    property string answer

    objectName: "purchaseSheet"
    anchors.fill: parent

    ScreenDim {}
    TouchShield {}
    DialogCard {
        title: Loc.alize("desktop_store_header")

        Picture { size: 220; art: "Hud/Shop" }
        Heading { text: sheet.periodDays ? Loc.alize("desktop_store_period", {price: sheet.price, days: sheet.periodDays}) : sheet.price }
        LabelFace { visible: sheet.trialDays; text: Loc.alize("desktop_store_trial", {days: sheet.trialDays}) }
        LabelFace { text: Loc.alize("desktop_store_body") }
        Note { text: sheet.productId }

        footer: [
            TextButton { objectName: "cancelPaymentButton"; text: Loc.alize("cancel"); tone: Theme.wood; onClicked: sheet.answer = "cancel" },
            TextButton { objectName: "payButton"; text: Loc.alize("buy_button_text"); onClicked: sheet.answer = "pay" }
        ]
    }
}
