import QtQuick
import UI.Kit
import UI.Shop
import Zedoza.Game

PiggyBankPurchaseDialog {
    id: bank

    OfferCard {
        dialog: bank
        closes: bank
        canBuy: bank.canPurchase && bank.price.text !== ""

        ProgressBar {
            implicitHeight: 76
            value: bank.amount / Math.max(1, bank.fillAmount)
            text: Format.Number(bank.amount) + " / " + Format.Number(bank.fillAmount)
            tone: bank.canPurchase ? Theme.go : Theme.gold
        }
    }
}
