import QtQuick
import QtQuick.Layouts
import Zedoza.Game

// An arc that turns and breathes while something is on its way.
Item {
    id: spinner

    property color color: Theme.gold[1]
    property int singleSideSpeed: 700  // ms a sweep
    property int reverseDelay: 150     // ms between two
    property real minFill: 0.1
    property real maxFill: 0.8
    property real rotateSpeed: 200     // degrees a second

    property real fill: minFill
    property real tail: 0  // turns; a shrinking arc draws its tail in

    Layout.alignment: Qt.AlignCenter
    implicitWidth: Theme.finger
    implicitHeight: Theme.finger

    NumberAnimation on rotation { running: spinner.Sight.isClear; from: 0; to: 360; duration: 360000 / spinner.rotateSpeed; loops: Animation.Infinite }
    SequentialAnimation on fill {
        running: spinner.Sight.isClear
        loops: Animation.Infinite

        NumberAnimation { from: spinner.minFill; to: spinner.maxFill; duration: spinner.singleSideSpeed; easing.type: Easing.OutQuint }
        Wait { duration: spinner.reverseDelay }
        NumberAnimation { from: spinner.maxFill; to: spinner.minFill; duration: spinner.singleSideSpeed; easing.type: Easing.OutQuint }
        Wait { duration: spinner.reverseDelay }
    }

    property real lastFill: minFill
    onFillChanged: {
        tail = (tail + Math.max(0, lastFill - fill)) % 1
        lastFill = fill
    }

    Repeater {
        id: beads
        model: spinner.visible ? 48 : 0

        Rectangle {
            required property int index
            readonly property real angle: 2 * Math.PI * (spinner.tail + spinner.fill * index / beads.count)

            x: (spinner.width - width) * (1 + Math.sin(angle)) / 2
            y: (spinner.height - height) * (1 - Math.cos(angle)) / 2
            width: spinner.width / 6
            height: width
            radius: width / 2
            color: spinner.color
        }
    }
}
