import QtQuick
import UI.Kit

// What a list and a grid share: they say when they are empty or loading, show how far they have scrolled, and snap to
// the cell that their model names.
Item {
    id: status

    required property var view
    property string emptyText
    property bool isLoading: false

    parent: view
    anchors.fill: parent

    // For a few frames, in which the view and its new cells find their sizes.
    FrameAnimation {
        id: snapping

        property int cell

        function snap() { status.view.positionViewAtIndex(cell, ListView.Beginning) }

        onTriggered: currentFrame > 3 ? stop() : snap()
    }
    Connections {
        target: status.view.model?.objectName === undefined ? null : status.view.model
        ignoreUnknownSignals: true

        function onModelReset() { snapping.stop() }
        // Every finger lets go of its cell, which may be gone or show another row by now. The list is laid out before
        // the next touch, which could still find what has gone.
        function onRowsRemoved() {
            status.view.contentItem.enabled = false
            status.view.contentItem.enabled = true
            Qt.callLater(status.view.forceLayout)
        }
        function onSnapped(index: int) {
            snapping.cell = index
            snapping.snap()
            snapping.restart()
        }
    }
    LabelFace {
        anchors { fill: parent; margins: Theme.margin }
        visible: status.view.count === 0 && !status.isLoading
        text: status.emptyText
        color: Theme.inkSoft
    }
    Loader {
        anchors.centerIn: parent
        active: status.isLoading
        sourceComponent: LoadingSpinner {}
    }
    ScrollHint { view: status.view }
}
