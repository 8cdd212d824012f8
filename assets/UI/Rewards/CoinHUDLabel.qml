import QtQuick
import Zedoza.Game

// The player's coins: above the battle, and in a dialog whose reward adds to them.
ResourceAmount {
    property var reward

    visible: !reward || reward.icon.endsWith(art)
    art: "Icons/Coin"
    resourceEtid: Template.Coins
}
