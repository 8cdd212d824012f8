import QtQuick
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

// The body of every OfferDialog. Children go below its goods.
DialogCard {
    id: card

    required property OfferDialog dialog
    property alias canBuy: buy.enabled

    title: dialog.header
    enabled: !dialog.isBusy

    Hero { asset: card.dialog.heroIcon; banner: card.dialog.banner }
    LabelFace { text: card.dialog.details }
    RewardRow { objectName: "goods"; rewards: card.dialog.items }

    footer: PriceButton {
        id: buy
        objectName: "buyButton"
        implicitWidth: 520
        price: card.dialog.price
        onClicked: card.dialog.OnPurchaseClicked()
    }
}
