import QtQuick

// Says what went wrong: on display() it drops in, stays a moment and fades.
// Waits for a form that checks what is typed.
Rectangle {
    id: banner

    property alias text: label.text

    function display() { showing.restart() }

    z: 1
    implicitWidth: Theme.cardWidth - 2 * Theme.margin
    implicitHeight: label.implicitHeight + 2 * Theme.margin
    visible: showing.running
    radius: Theme.radius
    color: Theme.danger[2]
    border { width: Theme.line; color: Theme.ink }
    transform: Translate { id: drop }

    SequentialAnimation {
        id: showing

        ParallelAnimation {
            NumberAnimation { target: banner; property: "opacity"; from: 0; to: 1; duration: 200 }
            NumberAnimation { target: drop; property: "y"; from: -500; to: 0; duration: 300; easing.type: Easing.OutBack }
        }
        Wait { duration: 1500 }
        NumberAnimation { target: banner; property: "opacity"; to: 0; duration: 300 }
    }
    LabelFace {
        id: label
        anchors.centerIn: parent
        width: banner.width - 2 * Theme.margin
        lit: true
    }
}
