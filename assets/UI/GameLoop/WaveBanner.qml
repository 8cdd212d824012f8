import QtQuick
import UI.Kit
import Zedoza.Game

WaveBeginText {
    id: banner

    onStarted: { plate.scale = 0; play.restart() }
    onStopped: { play.stop(); plate.scale = 0 }

    // A boss is felt at the edges of the screen, which don't shake with the board.
    EdgeGlow {
        color: Theme.danger[1]
        strength: banner.isBoss ? 0.7 * Math.min(1, plate.scale) : 0
    }
    WoodBar {
        id: plate
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 0.34
        width: label.implicitWidth + 4 * Theme.margin
        height: 220
        scale: 0
        opacity: banner.Sight.isClear ? 1 : 0  // what opens over the battle has a title of its own
        grains: 2

        Behavior on opacity { NumberAnimation { duration: Theme.quick } }

        LabelFace {
            id: label
            anchors.centerIn: parent
            text: banner.text
            lit: true
            color: banner.isBoss ? Theme.loss : Theme.cream
            wrapMode: Text.NoWrap
            size: Theme.bannerSize
        }
        Picture {  // below, since above stands a word about the wave before
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: -20 }
            visible: banner.isBoss
            width: 384
            height: 384
            source: banner.bossIcon
        }
    }

    SequentialAnimation {
        id: play
        paused: running && banner.isPaused

        // The tune of the wave before rings out first, or the two would sound as one. A won wave holds the banner
        // meanwhile, and its sound with it.
        PauseAnimation { duration: 900 }
        NumberAnimation { target: plate; property: "scale"; from: 0; to: 0.01; duration: 1 }
        ScriptAction { script: banner.OnPlayWaveBeginSound() }
        NumberAnimation { target: plate; property: "scale"; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
        NumberAnimation { target: plate; property: "scale"; to: 1.04; duration: banner.isBoss ? 1800 : 900 }
        NumberAnimation { target: plate; property: "scale"; to: 0; duration: Theme.normal; easing.type: Theme.leaving }
        ScriptAction { script: banner.OnFinished() }
    }
}
