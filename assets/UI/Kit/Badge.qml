import QtQuick
import QtQuick.Layouts

// A mark on its parent's upper right corner, or in line in a row: something waits here.
// With a count, it shows while that is above 0.
Rectangle {
    id: badge

    property int count: -1
    property string text: count < 0 ? "!" : count > 99 ? "99+" : count
    property var tone: Theme.danger

    readonly property bool isInLine: parent instanceof RowLayout || parent instanceof ColumnLayout

    anchors { right: isInLine ? undefined : parent?.right; top: isInLine ? undefined : parent?.top }
    anchors { rightMargin: -Theme.smallGap; topMargin: -0.75 * Theme.gap }
    Layout.alignment: Qt.AlignCenter
    z: 1
    implicitWidth: Math.max(implicitHeight, label.implicitWidth + 1.5 * Theme.gap)
    implicitHeight: 68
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
