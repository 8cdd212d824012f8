import QtQuick
import QtQuick.Layouts
import UI.Kit

// A list over a ListModel. Only the cells in sight exist, and they are used again for other rows: a cell keeps no state
// of its own. Cells may differ in height.
ListView {
    id: list

    property alias emptyText: status.emptyText
    property alias isLoading: status.isLoading
    readonly property real cellWidth: width - Theme.gap

    Layout.fillWidth: true
    Layout.fillHeight: true
    Layout.rightMargin: -Theme.gap  // the cells line up with all else, and the hint lies in the sheet's margin
    implicitHeight: 3 * Theme.finger
    spacing: Theme.smallGap
    clip: true
    reuseItems: true
    currentIndex: -1
    maximumFlickVelocity: Theme.flickSpeed
    flickDeceleration: Theme.flickBraking

    ListStatus { id: status; view: list }
}
