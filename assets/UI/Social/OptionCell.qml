import QtQuick
import UI.Kit
import UI.Widgets

// One of the avatars or emblems to choose from; the chosen one is lit and ticked.
GridCell {
    id: cell

    readonly property Item mark: Picture {
        objectName: "selectedMark"
        parent: cell
        anchors { right: parent.right; top: parent.top; rightMargin: Theme.gap; topMargin: Theme.smallGap }
        visible: cell.highlighted
        art: "Icons/Check"
        size: 72
    }
}
