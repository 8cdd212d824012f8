import QtQuick
import Zedoza.Game

ActivateCoinBoosterDialog {
    id: root

    BoosterCard { dialog: root; name: "coins"; asset: "Art/Hud/BoosterCoins" }
}
