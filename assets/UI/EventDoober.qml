import QtQuick
import Zedoza.Game

// One of an event's points: it springs out to a side of its own, and then darts to the counter.
Doober {
    id: doober

    property string icon  // the event's
    readonly property real angle: 2 * Math.PI * Math.random()

    property real spread: 0
    property real progress: 0

    onStarted: flight.start()

    Icon {
        id: point
        objectName: "eventDoober"
        x: doober.from.x + doober.progress * (doober.to.x - doober.from.x) + doober.spread * Math.cos(doober.angle) - width / 2
        y: doober.from.y + doober.progress * (doober.to.y - doober.from.y) + doober.spread * Math.sin(doober.angle) - height / 2
        size: 96
        asset: doober.icon
    }
    SequentialAnimation {
        id: flight

        onFinished: doober.End()

        ParallelAnimation {
            NumberAnimation { target: point; property: "scale"; from: 0.3; to: 1.2; duration: 300; easing.type: Easing.OutBack }
            NumberAnimation { target: doober; property: "spread"; to: 130; duration: 300; easing.type: Easing.OutCubic }
        }
        ParallelAnimation {
            NumberAnimation { target: point; property: "scale"; to: 0.7; duration: 500 }
            NumberAnimation { target: doober; property: "spread"; to: 0; duration: 500; easing.type: Easing.InCubic }
            NumberAnimation { target: doober; property: "progress"; to: 1; duration: 500; easing.type: Easing.InCubic }
        }
    }
}
