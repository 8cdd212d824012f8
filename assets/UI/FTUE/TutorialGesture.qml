import QtQuick
import UI.Kit
import Zedoza.Game

// A gloved hand, its fingertip on this item's place. It taps, or holds on to something.
Item {
    id: gesture

    property bool isTapping
    property real beat: 0  // 0 to 1: down in the first half, a ripple in the second

    readonly property real ripple: isTapping ? Math.max(0, 2 * beat - 1) : 0.4

    NumberAnimation on beat {
        running: gesture.isTapping && gesture.Sight.isLively
        from: 0
        to: 1
        duration: 2 * Theme.slow
        loops: Animation.Infinite
        alwaysRunToEnd: true
    }

    Rectangle {
        anchors.centerIn: parent
        width: 200
        height: width
        radius: width / 2
        scale: gesture.ripple
        opacity: 1 - gesture.ripple
        color: "transparent"
        border { width: 18; color: Theme.cream }
    }
    Picture {
        x: -0.4 * size
        y: gesture.isTapping ? 28 * (1 + Math.cos(2 * Math.PI * gesture.beat)) : 0
        size: 240
        art: "Hud/Hand"
    }
}
