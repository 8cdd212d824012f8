import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// The look of every button around the battle and in the village: a round picture in a wooden ring.
GameButton {
    id: button

    property string art        // "Hud/Team"; children take its place: an emblem, a power-up
    property string caption    // one short word
    property string countdown  // the time that is left
    property int badge: 0      // how many things wait behind it
    property bool isCalling: false  // something waits that has no number
    property real plateRoom: Infinity  // wider words grow narrow
    property bool isLocked: false
    property bool isBare: false  // only what it holds, without a ring
    property var tone: Theme.wood  // of the ring
    default property alias picture: middle.data

    // Colours tell only of real changes. The list would have the ring drawn anew whenever it is set.
    readonly property color light: tone[0]
    readonly property color medium: tone[1]
    readonly property color dark: tone[2]

    // Under a dialog its clock stands, like all else there, so that the window can rest.
    property string shownCountdown
    onCountdownChanged: if (Sight.isClear || !shownCountdown || !countdown) shownCountdown = countdown
    Sight.onIsClearChanged: showTime()
    onCaptionChanged: Qt.callLater(showTime)  // it may be another offer's
    Component.onCompleted: showTime()

    function showTime() { shownCountdown = countdown }

    implicitWidth: 156
    implicitHeight: Math.max(156, plate.y + plate.height)

    TutorialAnchor {}
    Rectangle {
        visible: !button.isBare
        x: ring.x
        y: 12
        width: ring.width
        height: width
        radius: width / 2
        color: button.dark
        border { width: Theme.line; color: Theme.ink }
    }
    Rectangle {
        id: ring
        anchors.horizontalCenter: parent.horizontalCenter
        y: button.pressed ? 8 : 0
        width: 144
        height: width
        radius: width / 2
        color: "transparent"
        border { width: button.isBare ? 0 : Theme.line; color: Theme.ink }
        gradient: button.isBare ? null : metal

        Gradient {
            id: metal
            GradientStop { position: 0; color: button.light }
            GradientStop { position: 1; color: button.medium }
        }

        Behavior on y { NumberAnimation { duration: Theme.quick } }

        Rectangle {
            visible: !button.isBare
            anchors { fill: parent; margins: 16 }
            radius: width / 2
            color: button.isLocked ? Theme.asleep[1] : Theme.paper[1]
            border { width: 3; color: button.dark }
        }
        Item {
            id: middle
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            width: 104
            height: width
            opacity: button.isLocked ? 0.45 : 1

            Picture { anchors.fill: parent; art: button.art }
        }
        Picture {
            visible: button.isLocked
            anchors { right: parent.right; bottom: parent.bottom }
            width: 64
            height: width
            art: "Icons/Lock"
        }
    }
    Rectangle {
        id: plate
        anchors.horizontalCenter: parent.horizontalCenter
        y: 120
        visible: button.caption || button.shownCountdown
        width: words.width + Theme.gap
        height: words.height + Theme.line
        radius: Theme.smallRadius
        color: Theme.ink
        transform: Scale { origin.x: plate.width / 2; xScale: Math.min(1, button.plateRoom / plate.width) }

        Column {
            id: words
            anchors.centerIn: parent
            spacing: -10

            LabelFace {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: text
                text: button.caption
                color: Theme.cream
                wrapMode: Text.NoWrap
                size: Theme.captionSize
            }
            LabelFace {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: text
                text: button.shownCountdown
                color: Theme.gain
                wrapMode: Text.NoWrap
                size: Theme.captionSize
            }
        }
    }
    Badge { count: button.badge || (button.isCalling ? -1 : 0) }
}
