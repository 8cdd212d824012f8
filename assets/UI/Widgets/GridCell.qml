import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A cell of a grid: a slip that lines its children up below each other, in its middle.
GameButton {
    id: cell

    default property alias content: column.data
    property alias highlighted: slip.highlighted

    width: GridView.view?.cellWidth ?? implicitWidth
    height: GridView.view?.cellHeight ?? implicitHeight

    Slip {
        id: slip
        anchors { fill: parent; margins: cell.pressed ? Theme.line : 0; rightMargin: anchors.margins + Theme.smallGap; bottomMargin: anchors.rightMargin }
    }
    ColumnLayout {
        id: column
        anchors.centerIn: slip
        width: cell.width - 2 * Theme.gap
        spacing: Theme.smallGap
    }
}
