import QtQuick

// The look of a button; whoever holds it says when it is pressed. A disabled one falls asleep.
Item {
    id: face

    property string caption      // a line above the text
    property string text
    property string art          // a picture before the text: "Icons/Coin"
    property var tone: Theme.go  // light, middle, dark
    property color textColor: Theme.cream
    property Component icon      // in place of the picture
    property bool pressed: false
    property int textSize: Theme.buttonSize

    readonly property var colors: enabled ? tone : Theme.asleep
    readonly property int depth: 14

    implicitWidth: Math.max(320, content.implicitWidth + 2 * Theme.margin)
    implicitHeight: Theme.finger

    Rectangle {
        anchors { fill: parent; topMargin: face.depth; bottomMargin: -Theme.line }
        radius: Theme.radius
        color: Theme.shade
    }
    Rectangle {
        anchors { fill: parent; topMargin: face.depth }
        radius: Theme.radius
        color: face.colors[2]
        border { width: Theme.line; color: Theme.ink }
    }
    Rectangle {
        width: parent.width
        height: parent.height - face.depth
        y: face.pressed ? face.depth - 4 : 0
        radius: Theme.radius
        border { width: Theme.line; color: Theme.ink }
        gradient: Gradient {
            GradientStop { position: 0; color: face.colors[0] }
            GradientStop { position: 0.55; color: face.colors[1] }
            GradientStop { position: 1; color: Qt.darker(face.colors[1], 1.1) }
        }

        Behavior on y { NumberAnimation { duration: Theme.quick } }

        Rectangle {
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 14 }
            height: parent.height * 0.3
            radius: height / 2
            color: "#4dffffff"
        }
        Loader {
            id: captionLabel
            anchors { horizontalCenter: parent.horizontalCenter; bottom: content.top; bottomMargin: Theme.line }
            active: face.caption
            scale: Math.min(1, (face.width - 3 * Theme.smallGap) / width)
            sourceComponent: ValueLabel { text: face.caption; lit: face.colors !== Theme.paleGold; size: Theme.captionSize }
        }
        Row {
            id: content
            anchors { centerIn: parent; verticalCenterOffset: captionLabel.active ? (captionLabel.height + Theme.line) / 2 : 0 }
            spacing: Theme.smallGap
            scale: face.text ? Math.min(1, (face.width - 3 * Theme.gap) / implicitWidth) : 1

            Loader {
                visible: face.icon
                sourceComponent: face.icon
                width: face.textSize * 1.4
                height: width
                anchors.verticalCenter: parent.verticalCenter
            }
            Picture {
                visible: face.art
                art: face.art
                width: face.textSize * 1.4
                height: width
                anchors.verticalCenter: parent.verticalCenter
            }
            LabelFace {
                visible: face.text
                text: face.text
                color: face.textColor
                lit: true
                wrapMode: Text.NoWrap
                size: face.textSize
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
