import QtQuick
import UI.Kit

// The tray that holds the cells; it reaches a little beyond them.
Item {
    z: -1

    WoodBar {
        anchors { fill: parent; margins: -22 }
        radius: 54
        grains: 0
    }
}
