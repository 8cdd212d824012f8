import QtQuick
import UI.Hud
import Zedoza.Game

WalletHUDButton {
    id: wallet

    HudButton {
        objectName: "walletButton"
        art: "Hud/Wallet"
        caption: wallet.balance
        isCalling: wallet.isCalling
        eventButtonID: "wallet"
        onClicked: wallet.OnClicked()
    }
}
