import QtQuick
import QtQuick.Layouts

// What a card and a page hold: a head and a row of buttons that stay in place, and between them what may scroll.
Item {
    id: sheet

    property alias header: head.data
    default property alias content: body.content
    property alias lines: body.lines
    property alias footer: buttons.data
    property real footIndent: 0  // left of those buttons, for one that the frame puts there

    readonly property real headRoom: head.implicitHeight > 0 ? head.implicitHeight + Theme.gap : 0
    readonly property real footRoom: buttons.width > 0 || footIndent > 0 ? Math.max(buttons.height, footIndent && Theme.finger) + 1.5 * Theme.gap : 0
    // What is too long runs on behind the frame's button, so that the next row always looks in.
    readonly property bool runsOn: buttons.width === 0 && body.implicitHeight > height - headRoom - footRoom
    readonly property real greatestHeight: headRoom + body.greatestHeight + footRoom  // without end around a list

    ColumnLayout {
        id: head
        x: Theme.gap
        width: parent.width - 2 * Theme.gap
        spacing: Theme.gap
    }
    ScrollColumn {
        id: body
        anchors { fill: parent; topMargin: sheet.headRoom; bottomMargin: sheet.runsOn ? 0 : sheet.footRoom }
        bottomMargin: sheet.runsOn ? sheet.footRoom : 0
    }
    Row {
        id: buttons
        anchors { horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: Math.max(0, sheet.footIndent + (width * scale - sheet.width) / 2); bottom: parent.bottom }
        spacing: Theme.gap
        scale: Math.min(1, (sheet.width - sheet.footIndent) / width)
    }
}
