import QtQuick
import UI.Hud
import Zedoza.Game

PiggyBankHUDButton {
    id: bank

    HudButton {
        objectName: "piggyBankButton"
        art: "Shop/PiggyBank"
        caption: Format.Number(bank.amount)
        isCalling: bank.isReminding
        eventButtonID: "piggy_bank"
        onClicked: bank.OnClicked()
    }
}
