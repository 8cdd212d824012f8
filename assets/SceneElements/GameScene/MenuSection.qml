import QtQuick
import QtQuick.Layouts
import UI.Kit

// A ribbon with a title, and entries under it.
Column {
    id: section

    property string title
    property color tone: Theme.wood[0]
    property alias corner: cornerSlot.data  // on the ribbon's right
    property alias above: aboveSlot.data    // between the ribbon and the entries
    property var etids: []

    signal entryClicked(int etid)

    Layout.fillWidth: true
    spacing: Theme.gap

    Rectangle {
        width: parent.width
        height: 104
        radius: Theme.smallRadius
        color: section.tone
        border { width: Theme.line; color: Theme.ink }

        ValueLabel {
            anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter }
            text: section.title
            size: Theme.buttonSize
        }
        Row {
            id: cornerSlot
            anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        }
    }
    Column { id: aboveSlot; width: parent.width }
    Grid {
        readonly property real cellWidth: (section.width - 2 * spacing) / 3

        width: parent.width
        columns: 3
        spacing: Theme.gap

        Repeater {
            model: section.etids.length

            MenuListItem {
                required property int index

                width: parent?.cellWidth ?? 0  // qmllint disable
                etid: section.etids[index]
                onClicked: section.entryClicked(etid)
            }
        }
    }
}
