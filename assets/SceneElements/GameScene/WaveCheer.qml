import QtQuick
import UI.Kit
import Zedoza.Game

// A few words after a wave, above the path and gone in a moment. What opens over the battle comes first.
Item {
    id: cheer

    property bool isDue: false
    property bool isWon: false

    function show(art: string, text: string, isWon: bool) {
        picture.art = art
        label.text = text
        cheer.isWon = isWon
        isDue = false
        isDue = true
    }

    LeafBurst {
        id: leaves
        anchors.centerIn: parent
        reach: 480
    }
    Row {
        id: words
        objectName: "waveCheer"
        anchors.centerIn: parent
        spacing: Theme.gap
        scale: 0

        Picture {
            id: picture
            anchors.verticalCenter: parent.verticalCenter
            width: 110
            height: width
        }
        LabelFace {
            id: label
            width: Math.min(implicitWidth, cheer.parent.width - picture.width - words.spacing)
            fontSizeMode: Text.HorizontalFit
            lit: true
            color: cheer.isWon ? Theme.lantern : Theme.cream
            wrapMode: Text.NoWrap
            size: Theme.titleSize
        }
    }
    SequentialAnimation {
        running: cheer.Sight.isClear && cheer.isDue  // in this order, since isDue may change as it stops
        onStopped: {
            if (words.scale > 0.5) cheer.isDue = false  // it was read
            words.scale = 0
        }
        onFinished: cheer.isDue = false

        ScriptAction { script: if (cheer.isWon) leaves.play() }
        NumberAnimation { target: words; property: "scale"; from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
        NumberAnimation { target: words; property: "scale"; to: 1; duration: 1400 }
        NumberAnimation { target: words; property: "scale"; to: 0; duration: Theme.normal; easing.type: Theme.leaving }
    }
}
