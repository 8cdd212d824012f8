import QtQuick
import UI.Kit
import Zedoza.Game

// A pin whose tip is its x and y. It glows while its task can be paid.
TaskWorldMarkerObject {
    id: marker

    objectName: "marker"
    isAnimated: true
    onPlayed: show => {
        fade.to = show ? 1 : 0
        fade.restart()
    }

    LanternGlow { objectName: "canCompleteIndicator"; anchors.centerIn: pin; size: 300; visible: marker.canComplete }
    Picture {
        id: pin
        x: -width / 2
        y: -height
        size: 130
        art: marker.canComplete ? "Decoration/MarkerReady" : "Decoration/Marker"
    }
    NumberAnimation { id: fade; target: marker; property: "opacity"; duration: Theme.normal; onFinished: marker.OnAnimationComplete() }
}
