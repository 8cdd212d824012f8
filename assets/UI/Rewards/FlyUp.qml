import QtQuick
import UI.Kit
import Zedoza.Game

// The way of every fly-up: it rises to its place above the dialogs' titles, then off the top. Children stand side by side
// on its plate.
FlyUpText {
    id: flyUp

    default property alias content: row.data

    onStarted: way.start()

    Rectangle {
        id: plate

        property real lift: -1000

        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: SafeArea.top + 2 * Theme.finger - lift }
        width: row.width + 3 * Theme.margin
        height: row.height + 2 * Theme.gap
        radius: Math.min(height / 2, 110)
        color: Theme.well
        border { width: Theme.line; color: Theme.brass[1] }
        opacity: 0

        Row {
            id: row
            anchors.centerIn: parent
            spacing: 2 * Theme.gap
        }
    }
    SequentialAnimation {
        id: way

        onFinished: flyUp.End()

        ParallelAnimation {
            NumberAnimation { target: plate; property: "lift"; to: 0; duration: 500; easing.type: Easing.OutCubic }
            NumberAnimation { target: plate; property: "opacity"; to: 1; duration: 500; easing.type: Easing.OutQuad }
        }
        ParallelAnimation {
            NumberAnimation { target: plate; property: "lift"; to: 2000; duration: 500; easing.type: Easing.InCubic }
            SequentialAnimation {
                Wait { duration: 350 }
                NumberAnimation { target: plate; property: "opacity"; to: 0; duration: 150; easing.type: Easing.OutQuad }
            }
        }
    }
}
