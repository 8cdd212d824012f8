import QtQuick
import UI.Rewards

// What the player has of the three currencies.
Row {
    spacing: 40

    CoinHUDLabel { objectName: "coins" }
    ResourceAmount { objectName: "gems"; art: "Icons/Gem"; resourceEtid: 49777 }
    ResourceAmount { objectName: "hammers"; art: "Icons/Hammer"; resourceEtid: 53035 }
}
