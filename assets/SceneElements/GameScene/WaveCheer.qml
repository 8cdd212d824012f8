import QtQuick
import UI.Kit

// A few words after a wave, above the path and gone in a moment.
Item {
    id: cheer

    function show(art: string, text: string, isWon: bool) {
        picture.art = art
        label.text = text
        label.color = isWon ? Theme.lantern : Theme.cream
        moment.restart()
        if (isWon) leaves.play()
    }

    LeafBurst {
        id: leaves
        anchors.centerIn: parent
        reach: 480
    }
    Row {
        id: words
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
            lit: true
            wrapMode: Text.NoWrap
            size: Theme.titleSize
        }
    }
    SequentialAnimation {
        id: moment

        NumberAnimation { target: words; property: "scale"; from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
        NumberAnimation { target: words; property: "scale"; to: 1; duration: 1400 }
        NumberAnimation { target: words; property: "scale"; to: 0; duration: Theme.normal; easing.type: Theme.leaving }
    }
}
