import QtQuick
import UI.Kit
import Zedoza.Game

// A window on a stage, with a mark for how the player stands to it.
Item {
    id: view

    required property url background
    required property bool isLocked
    required property bool isComplete
    required property bool isCurrent

    Item {
        anchors { fill: parent; margins: Theme.smallGap }
        clip: true

        Picture { anchors.fill: parent; source: view.background; fit: PictureItem.Crop }
        Rectangle { anchors.fill: parent; visible: view.isLocked; color: Theme.dim; opacity: 0.7 }
    }
    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: "transparent"
        border { width: 18; color: view.isCurrent ? Theme.gold[1] : Theme.wood[1] }
    }
    Rectangle {
        anchors { fill: parent; margins: -3 }
        radius: Theme.radius + 3
        color: "transparent"
        border { width: Theme.line; color: Theme.ink }
    }
    Picture {
        anchors.centerIn: parent
        art: view.isLocked ? "Icons/Lock" : view.isCurrent ? "Icons/Wave" : view.isComplete ? "Icons/Check" : ""
        size: 130
    }
}
