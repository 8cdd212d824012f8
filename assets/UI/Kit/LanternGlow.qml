import QtQuick
import Zedoza.Game

// Warm light that breathes, behind whatever deserves a look.
Picture {
    id: glow
    art: "Board/Glow"
    sharpness: 0.3

    NumberAnimation on opacity { running: glow.visible; from: 0; to: 1; duration: Theme.normal }
    SequentialAnimation on scale {
        paused: !glow.Sight.isLively
        loops: Animation.Infinite
        NumberAnimation { from: 0.96; to: 1.04; duration: 2 * Theme.slow; easing.type: Theme.moving }
        NumberAnimation { from: 1.04; to: 0.96; duration: 3 * Theme.slow; easing.type: Theme.moving }
    }
}
