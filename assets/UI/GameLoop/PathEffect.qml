import QtQuick
import UI.Kit
import Zedoza.Game

PathEffect {
    id: effect

    objectName: isReticle ? "reticle" : "pathEffect"
    z: isReticle ? 3 : -0.5  // a zone lies on the path and the placements, under the towers

    onBegan: unfold.start()
    onEnded: { unfold.stop(); fade.start() }

    Picture {
        id: zone
        anchors.fill: parent
        opacity: effect.isReticle ? 0.45 : 1
        source: effect.art
    }
    Picture {
        anchors.fill: parent
        visible: effect.isReticle
        art: visible ? "Board/Reticle" : ""
    }

    SequentialAnimation {
        id: unfold
        paused: running && !effect.Sight.isClear
        NumberAnimation { target: zone; property: "scale"; from: 0.2; to: 1; duration: Theme.normal; easing.type: Theme.arriving }
        SequentialAnimation {
            loops: Animation.Infinite
            NumberAnimation { target: zone; property: "scale"; to: 0.97; duration: 2 * Theme.slow; easing.type: Theme.moving }
            NumberAnimation { target: zone; property: "scale"; to: 1; duration: 2 * Theme.slow; easing.type: Theme.moving }
        }
    }
    SequentialAnimation {
        id: fade
        NumberAnimation { target: zone; property: "opacity"; to: 0; duration: Theme.normal }
        ScriptAction { script: effect.Leave() }
    }
}
