import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The balance, marked when it is enough to cash out.
RewardedAppWalletWidget {
    id: wallet

    objectName: "wallet"
    Layout.alignment: Qt.AlignCenter
    implicitWidth: line.implicitWidth + 2 * Theme.margin
    implicitHeight: Theme.finger

    Rectangle {
        anchors.fill: parent
        radius: height / 2
        color: Theme.well
        border { width: Theme.line; color: Theme.ink }
    }
    RowLayout {
        id: line
        anchors.centerIn: parent
        spacing: Theme.gap

        Picture { art: "Hud/Wallet"; size: 104 }
        ValueLabel { objectName: "balance"; text: wallet.walletLabel; lit: true; size: Theme.headingSize; color: Theme.gain }
    }
    Badge { visible: wallet.canCashOut; tone: Theme.go }
}
