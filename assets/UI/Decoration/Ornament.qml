import QtQuick
import UI.Kit
import Zedoza.Game

// An object of a world: it springs up in a flurry of leaves, and shrinks away.
TaskWorldObject {
    id: ornament

    property alias art: picture.art

    isAnimated: true
    onPlayed: show => {
        move.show = show
        move.restart()
        if (show) leaves.play()
    }

    Picture {
        id: picture
        anchors.fill: parent
        transformOrigin: Item.Bottom
        layer.enabled: ornament.isGrayscale
        layer.effect: Grayscale {}
    }
    LeafBurst { id: leaves; anchors.fill: parent; count: 14; reach: 360 }
    ParallelAnimation {
        id: move

        property bool show

        onFinished: ornament.OnAnimationComplete()

        NumberAnimation { target: ornament; property: "opacity"; to: move.show ? 1 : 0; duration: Theme.normal }
        NumberAnimation {
            target: picture
            property: "scale"
            from: move.show ? 0.6 : 1
            to: move.show ? 1 : 0.6
            duration: move.show ? Theme.slow : Theme.normal
            easing.type: move.show ? Theme.arriving : Theme.leaving
        }
    }
}
