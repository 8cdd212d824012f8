import QtQuick
import UI.Kit
import Zedoza.Game

Doober {
    id: doober

    property string art: "Icons/Coin"
    property bool hasTrail: true
    property int scaleDuration: 200  // ms, as are the next two
    property int holdDelay: 300
    property int flyDuration: 500

    property real progress: 0  // along the way

    onStarted: {
        if (clone) cloneFlight.start()
        else iconFlight.start()
    }

    component OnTheWay: PathInterpolator {
        property point from
        property point to

        path: Path {
            startX: from.x
            startY: from.y
            PathCurve { x: from.x + 0.1 * (to.x - from.x); y: from.y + 0.5 * (to.y - from.y) }
            PathCurve { x: to.x; y: to.y }
        }
    }

    Repeater {
        model: doober.hasTrail ? 5 : 0

        Picture {
            id: spark

            required property int index

            x: behind.x - width / 2
            y: behind.y - height / 2
            width: 170 - 22 * index
            height: width
            visible: doober.progress > 0 && doober.progress < 0.9
            art: "Board/Glow"

            OnTheWay { id: behind; from: doober.from; to: doober.to; progress: Math.max(0, doober.progress - 0.04 * (spark.index + 1)) }
        }
    }
    Item {
        id: icon
        objectName: "dooberIcon"
        x: way.x
        y: way.y
        opacity: 5 * (1 - doober.progress)

        OnTheWay { id: way; from: doober.from; to: doober.to; progress: doober.progress }
        Picture {
            anchors.centerIn: parent
            visible: !likeness.visible
            width: 84
            height: width
            art: doober.art
        }
        ShaderEffectSource {
            id: likeness
            anchors.centerIn: parent
            visible: doober.clone
            width: doober.clone ? doober.clone.width : 0
            height: doober.clone ? doober.clone.height : 0
            sourceItem: doober.clone
            live: false
        }
    }
    SequentialAnimation {
        id: iconFlight

        onFinished: doober.End()

        NumberAnimation { target: icon; property: "scale"; from: 0.5; to: 1.5; duration: doober.scaleDuration; easing.type: Easing.OutBack }
        Wait { duration: doober.holdDelay }
        NumberAnimation { target: doober; property: "progress"; to: 0.8; duration: 0.8 * doober.flyDuration }
        ParallelAnimation {
            NumberAnimation { target: icon; property: "scale"; to: 0.8; duration: 0.2 * doober.flyDuration }
            NumberAnimation { target: doober; property: "progress"; to: 1; duration: 0.2 * doober.flyDuration }
        }
    }
    ParallelAnimation {
        id: cloneFlight

        onFinished: doober.End()

        NumberAnimation { target: icon; property: "scale"; to: 1.5; duration: doober.flyDuration }
        NumberAnimation { target: doober; property: "progress"; to: 1; duration: doober.flyDuration }
    }

    onProgressChanged: if (progress >= 0.9) Arrive()
}
