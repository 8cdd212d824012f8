import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

// The body of every SubscriptionSignupDialog: what it gives, then what it costs, then the small print.
DialogCard {
    id: card

    required property SubscriptionSignupDialog dialog
    property alias plans: planRow.data

    title: Loc.alize(Loc.Shop, "subscribe_big_text")
    closes: dialog

    Hero { asset: "Art/Shop/Club"; banner: Loc.alize(Loc.IAPLocalizationSheet, "sub_no_ads"); size: 200 }
    LabelFace { text: card.dialog.boostersText }
    LabelFace { text: Loc.alize(Loc.IAPLocalizationSheet, "sub_every_day") }
    RewardRow { rewards: card.dialog.bundleItems; tileSize: 190 }
    RowLayout { id: planRow; visible: children.length; spacing: Theme.smallGap; Layout.fillHeight: false }
    LabelFace {
        objectName: "priceText"
        size: Theme.buttonSize
        text: !card.dialog.trialDays ? card.dialog.priceText : Loc.alize(Loc.IAPLocalizationSheet, "sub_trial_then",
            { days: card.dialog.trialDays, price: card.dialog.priceText })
    }
    TextButton {
        objectName: "subscribeButton"
        implicitWidth: 640
        text: Loc.alize(Loc.IAPLocalizationSheet, card.dialog.trialDays ? "sub_start_trial" : "sub_subscribe")
        onClicked: card.dialog.OnCreateAccountSkipClicked()
    }
    RichLabel {
        objectName: "disclaimer"
        markup: card.dialog.disclaimer
        opensLinks: true
        Layout.topMargin: Theme.smallGap
        horizontalAlignment: Text.AlignLeft
        size: Theme.captionSize
        opacity: 0

        SequentialAnimation on opacity {
            Wait { duration: Theme.slow }
            NumberAnimation { to: 1; duration: Theme.normal }
        }
    }
}
