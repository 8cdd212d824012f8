import QtQuick
import UI.Kit

// What the house adverts sell, in turn.
QtObject {
    property int turn

    readonly property var all: [
        { name: "Burrbag's Honey", pitch: "So slow, it stops a toad.", art: "Items/HoneyPot", tone: Theme.gold },
        { name: "Moon Lanterns", pitch: "Never lose the path again.", art: "Items/MoonLantern", tone: Theme.calm },
        { name: "Dandelion Clocks", pitch: "Take all the time you need.", art: "Items/DandelionClock", tone: Theme.go }
    ]
    readonly property var current: all[turn % all.length]
}
