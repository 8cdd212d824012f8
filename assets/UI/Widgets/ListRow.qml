import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A row of a list or a column: a slip that lines its children up from left to right, and is as high as they need.
GameButton {
    id: row

    default property alias content: line.data
    property bool tappable: true
    property alias highlighted: slip.highlighted

    Layout.fillWidth: true
    width: ListView.view?.cellWidth ?? parent?.width ?? 0  // qmllint disable
    implicitHeight: Math.max(Theme.finger, line.implicitHeight + 2 * Theme.gap)
    playClickSound: tappable

    Slip {
        id: slip
        anchors { fill: parent; margins: row.pressed && row.tappable ? Theme.line : 0 }
    }
    RowLayout {
        id: line
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: 1.25 * Theme.gap }
        spacing: Theme.gap
    }
}
