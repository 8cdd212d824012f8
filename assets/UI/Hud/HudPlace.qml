import QtQuick
import UI.Kit
import Zedoza.Game

// Lines up the buttons that show, and is as large as they are together.
HUDButtonLayout {
    id: place

    property bool isColumn: false
    property alias spacing: line.spacing
    default property alias buttons: line.data

    holder: line
    implicitWidth: line.width
    implicitHeight: line.height

    Grid {
        id: line
        rows: place.isColumn ? -1 : 1
        columns: place.isColumn ? 1 : -1
        spacing: Theme.smallGap
        horizontalItemAlignment: Grid.AlignHCenter
    }
}
