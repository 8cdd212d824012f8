import QtQuick
import UI.Kit

// What a list and a grid share: they say when they are empty or loading, show how far they have scrolled, and snap to
// the cell that their model names.
Item {
    id: status

    required property var view
    property string emptyText
    property bool isLoading: false

    property int snappedTo: -1  // holds while the view finds its size, until a finger moves it

    function snap() { if (snappedTo >= 0) view.positionViewAtIndex(snappedTo, ListView.Beginning) }

    parent: view
    anchors.fill: parent
    onWidthChanged: Qt.callLater(snap)
    onHeightChanged: Qt.callLater(snap)

    Connections {
        target: status.view.model?.objectName === undefined ? null : status.view.model
        ignoreUnknownSignals: true

        function onSnapped(index: int) { status.snappedTo = index; status.snap() }
        function onModelReset() { status.snappedTo = -1 }
    }
    Connections {
        target: status.view

        function onMovementStarted() { status.snappedTo = -1 }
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
