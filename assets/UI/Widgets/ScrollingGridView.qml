import QtQuick
import QtQuick.Layouts
import UI.Kit

// A grid over a ListModel, recycled as a ScrollingListView is. Its cells are GridCells.
GridView {
    id: grid

    property int cellsPerRow: 3
    property alias emptyText: status.emptyText
    property alias isLoading: status.isLoading

    Layout.fillWidth: true
    Layout.fillHeight: true
    Layout.rightMargin: -Theme.gap
    implicitHeight: 3 * Theme.finger
    cellWidth: Math.max(1, Math.floor((width - Theme.smallGap) / cellsPerRow))
    cellHeight: cellWidth
    clip: true
    reuseItems: true
    currentIndex: -1
    maximumFlickVelocity: Theme.flickSpeed
    flickDeceleration: Theme.flickBraking

    ListStatus { id: status; view: grid }
}
