import QtQuick

// A mark on its parent's upper right corner: something waits here. With a count, it shows while that is above 0.
Rectangle {
    id: badge

    property int count: -1
    property string text: count < 0 ? "!" : count > 99 ? "99+" : count
    property var tone: Theme.danger

    x: parent ? parent.width - width + Theme.smallGap : 0
    y: -Theme.gap * 0.75
    z: 1
    width: Math.max(height, label.implicitWidth + 1.5 * Theme.gap)
    height: 68
    visible: count !== 0
    radius: height / 2
    color: tone[1]
    border { width: Theme.line; color: Theme.ink }

    ValueLabel {
        id: label
        anchors { centerIn: parent; verticalCenterOffset: -2 }
        text: badge.text
        lit: true
        size: Theme.captionSize
    }
}
