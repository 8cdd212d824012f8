import QtQuick
import QtQuick.Layouts

// How far something is: `value` runs from 0 to 1.
Rectangle {
    id: bar

    property real value: 0
    property var tone: Theme.gold
    property string text
    property color textColor: Theme.cream
    property bool isUnderWay: false  // when it first shows: then it doesn't begin empty

    Layout.fillWidth: true
    implicitWidth: 480
    implicitHeight: 64
    radius: height / 2
    color: Theme.well
    border { width: Theme.line; color: Theme.ink }

    Rectangle {
        id: fill

        readonly property real room: bar.width - 4 * Theme.line
        property real share: Math.min(1, bar.value)  // this moves, so that a new size applies at once

        x: 2 * Theme.line
        y: 2 * Theme.line
        height: bar.height - 4 * Theme.line
        width: share > 0 ? Math.max(height, room * share) : 0
        radius: height / 2
        gradient: Gradient {
            GradientStop { position: 0; color: bar.tone[0] }
            GradientStop { position: 1; color: bar.tone[1] }
        }

        Behavior on share {
            enabled: !bar.isUnderWay || fill.share > 0

            NumberAnimation { duration: Theme.normal; easing.type: Theme.moving }
        }
    }
    LabelFace {
        anchors.centerIn: parent
        text: bar.text
        lit: true
        size: bar.height * 0.62
        color: bar.textColor
    }
}
