import QtQuick
import UI.Rewards
import Zedoza.Game

// What the player has of the three currencies.
Row {
    spacing: 40

    CoinHUDLabel { objectName: "coins" }
    ResourceAmount { objectName: "gems"; art: "Icons/Gem"; resourceEtid: Template.Gems }
    ResourceAmount { objectName: "hammers"; art: "Icons/Hammer"; resourceEtid: Template.Hammers }
}
