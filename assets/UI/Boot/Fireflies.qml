import QtQuick
import UI.Kit
import Zedoza.Game

// Sparks that drift over the backdrop without end: one that leaves at an edge comes back at the other.
Item {
    id: field

    property real xSpeed: 1  // screens a round
    property real ySpeed: 2
    property real round: 0

    NumberAnimation on round { from: 0; to: 1; duration: 90000; loops: Animation.Infinite; running: field.Sight.isClear }

    Repeater {
        model: 22

        Picture {
            required property int index

            // Irrational steps spread them evenly and without a pattern.
            x: (index * 0.7549 + field.round * field.xSpeed) % 1 * (field.width + width) - width
            y: field.height - (index * 0.5698 + field.round * field.ySpeed) % 1 * (field.height + height)
            width: 60 + 25 * (index % 3)
            height: width
            art: "Board/Glow"

            Rectangle { anchors.centerIn: parent; width: parent.width / 8; height: width; radius: width; color: Theme.lantern }
        }
    }
}
