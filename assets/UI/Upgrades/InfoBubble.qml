import QtQuick
import UI.Kit

// A few words that explain a number, and fade by themselves. Until they have or are hidden, it takes no others.
Slip {
    id: bubble

    property int stay: 3000  // ms
    property real pointsTo: 0.5  // what it explains, as a share of its width
    property bool isBelow: true  // of that

    function show(text: string) {
        if (life.running) return
        label.text = text
        life.start()
    }
    function hide() { life.stop() }

    objectName: "infoBubble"
    z: 2
    height: label.height + 2 * Theme.gap
    visible: life.running
    border { width: Theme.line; color: Theme.ink }

    // Half of this square is the notch, with an edge on two of its sides.
    Item {
        anchors { horizontalCenter: parent.left; horizontalCenterOffset: bubble.pointsTo * bubble.width; bottom: bubble.isBelow ? parent.top : undefined; top: bubble.isBelow ? undefined : parent.bottom; margins: -Theme.line }
        width: 60
        height: 30
        clip: true

        Rectangle {
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: bubble.isBelow ? parent.bottom : parent.top }
            width: 34
            height: width
            rotation: 45
            color: bubble.color
            border { width: Theme.line; color: Theme.ink }
        }
    }
    LabelFace {
        id: label
        anchors.centerIn: parent
        width: parent.width - 2 * Theme.margin
    }
    SequentialAnimation {
        id: life

        PropertyAction { target: bubble; property: "opacity"; value: 1 }
        NumberAnimation { target: bubble; property: "scale"; from: 0; to: 1; duration: 500; easing.type: Easing.OutQuint }
        Wait { duration: bubble.stay }
        NumberAnimation { target: bubble; property: "opacity"; to: 0; duration: 500; easing.type: Easing.OutCubic }
    }
}
