import QtQuick
import UI.Kit

// Where a cell is still to come.
Item {
    z: -1

    Rectangle {
        anchors.centerIn: parent
        width: Math.min(parent.width, parent.height) - 28
        height: width
        radius: Theme.radius
        color: Theme.shade
        opacity: 0.4
    }
    Picture { anchors.centerIn: parent; art: "Board/Padlock"; opacity: 0.35 }
}
