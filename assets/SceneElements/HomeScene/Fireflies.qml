import QtQuick
import UI.Kit
import Zedoza.Game

// Each drifts round its own spot and glimmers at its own pace.
Item {
    id: swarm

    property real turn: 0  // radians

    NumberAnimation on turn { from: 0; to: 2 * Math.PI; duration: 60 * Theme.slow; loops: Animation.Infinite; paused: !swarm.Sight.isLively }

    Repeater {
        model: 14

        Picture {
            required property int index

            x: swarm.width * (index * 0.618 % 1) + 70 * Math.sin((1 + index % 2) * swarm.turn + index)
            y: swarm.height * index / 14 + 46 * Math.cos((2 + index % 3) * swarm.turn + index)
            width: 44
            height: width
            scale: 0.7 + 0.5 * Math.sin((7 + index % 5) * swarm.turn + index)
            art: "Village/Firefly"
        }
    }
}
