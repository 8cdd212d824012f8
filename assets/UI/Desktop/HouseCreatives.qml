import QtQuick
import UI.Kit
import Zedoza.Game

// What the house adverts sell, in turn.
QtObject {
    property int turn

    readonly property var all: [
        { name: Loc.alize("house_ad_honey"), pitch: Loc.alize("house_ad_honey_pitch"), art: "Items/HoneyPot", tone: Theme.gold },
        { name: Loc.alize("house_ad_lanterns"), pitch: Loc.alize("house_ad_lanterns_pitch"), art: "Items/MoonLantern", tone: Theme.calm },
        { name: Loc.alize("house_ad_clocks"), pitch: Loc.alize("house_ad_clocks_pitch"), art: "Items/DandelionClock", tone: Theme.go }
    ]
    readonly property var current: all[turn % all.length]
}
