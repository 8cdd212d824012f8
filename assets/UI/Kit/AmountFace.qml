import QtQuick

// How much the player has of something: its picture and the amount.
Rectangle {
    id: face

    required property string art
    property string amount

    implicitWidth: Math.max(230, label.implicitWidth + height + Theme.margin)
    implicitHeight: 84
    radius: height / 2
    color: Theme.well
    border { width: Theme.line; color: Theme.ink }

    Picture {
        x: -height * 0.16
        anchors.verticalCenter: parent.verticalCenter
        width: height
        height: face.height * 1.16
        art: face.art
    }
    LabelFace {
        id: label
        anchors { fill: parent; leftMargin: face.height; rightMargin: Theme.gap }
        text: face.amount
        lit: true
        display: true  // its digits stay open
        wrapMode: Text.NoWrap
        size: face.height * 0.56
    }
}
