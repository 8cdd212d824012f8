import QtQuick
import UI.Kit
import Zedoza.Game

FlyingGift {
    id: gift

    property point middle

    onStarted: {
        middle = mapFromItem(null, Window.width / 2, Window.height / 2)
        flight.start()
    }

    PathInterpolator {
        id: way

        path: Path {
            startX: gift.from.x
            startY: gift.from.y
            PathCurve { x: (gift.from.x + gift.middle.x) / 2; y: gift.from.y + 0.1 * (gift.middle.y - gift.from.y) }
            PathCurve { x: gift.middle.x; y: gift.middle.y }
        }
    }
    Item {
        id: icon
        x: way.x
        y: way.y

        // Drawn large, since it will be.
        Picture {
            anchors.centerIn: parent
            width: 960
            height: width
            scale: 1 / 8
            mipmap: true
            art: "Hud/Gift"
        }
    }
    SequentialAnimation {
        id: flight

        onFinished: gift.End()

        ParallelAnimation {
            NumberAnimation { target: way; property: "progress"; to: 1; duration: 600 }
            NumberAnimation { target: icon; property: "scale"; to: 8; duration: 600; easing.type: Easing.InQuint }
        }
        ParallelAnimation {
            NumberAnimation { target: icon; property: "scale"; to: 30; duration: 800; easing.type: Easing.InBack }
            SequentialAnimation {
                Wait { duration: 600 }
                NumberAnimation { target: icon; property: "opacity"; to: 0; duration: 200 }
            }
        }
    }
}
