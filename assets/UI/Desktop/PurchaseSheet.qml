import QtQuick
import UI.Kit
import UI.Widgets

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
    MouseArea { anchors.fill: parent }
    DialogCard {
        title: "Practice store"

        Picture { size: 220; art: "Hud/Shop" }
        Heading { text: sheet.price + (sheet.periodDays ? " every " + sheet.periodDays + " days" : "") }
        LabelFace { visible: sheet.trialDays; text: "The first " + sheet.trialDays + " days are free." }
        LabelFace { text: "No money is taken: this store stands in for a phone's." }
        Note { text: sheet.productId }

        footer: [
            TextButton { objectName: "cancelPaymentButton"; text: "Cancel"; tone: Theme.calm; onClicked: sheet.answer = "cancel" },
            TextButton { objectName: "payButton"; text: "Buy"; onClicked: sheet.answer = "pay" }
        ]
    }
}
