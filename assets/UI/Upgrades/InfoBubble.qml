import QtQuick
import UI.Kit

// A few words that explain a number, and fade by themselves. Until they have, it takes no others.
Rectangle {
    id: bubble

    property int stay: 3000  // ms

    function show(text: string) {
        if (life.running) return
        label.text = text
        life.start()
    }

    objectName: "infoBubble"
    z: 2
    height: label.height + 2 * Theme.gap
    visible: life.running
    radius: Theme.smallRadius
    color: Theme.ink

    LabelFace {
        id: label
        anchors.centerIn: parent
        width: parent.width - 2 * Theme.margin
        color: Theme.cream
    }
    SequentialAnimation {
        id: life

        PropertyAction { target: bubble; property: "opacity"; value: 1 }
        NumberAnimation { target: bubble; property: "scale"; from: 0; to: 1; duration: 500; easing.type: Easing.OutQuint }
        Wait { duration: bubble.stay }
        NumberAnimation { target: bubble; property: "opacity"; to: 0; duration: 500; easing.type: Easing.OutCubic }
    }
}
