import QtQuick
import UI.Hud
import Zedoza.Game

WalletHUDButton {
    id: wallet

    featureEtid: 164937

    HudButton {
        objectName: "walletButton"
        art: "Hud/Wallet"
        caption: wallet.balance
        isCalling: wallet.isCalling
        eventButtonID: "wallet"
        onClicked: wallet.OnClicked()
    }
}
