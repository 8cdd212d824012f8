import QtQuick
import Zedoza.Game

// The player's coins: above the battle, and in a dialog that is about to add to them.
ResourceAmount {
    art: "Icons/Coin"
    resourceEtid: Template.Coins
}
