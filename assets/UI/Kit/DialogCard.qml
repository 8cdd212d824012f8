import QtQuick

// A dialog's body: a paper sheet in a wooden frame, its title on a plate above. Children line up below each other.
Item {
    id: card

    property string title
    property alias corner: cornerSlot.data  // the upper right corner, for a close button
    default property alias content: column.data

    readonly property int plateHeight: title ? 150 : 0

    width: 1040
    height: column.height + 4 * Theme.margin + plateHeight / 2

    NumberAnimation on scale { from: 0.86; to: 1; duration: Theme.normal; easing.type: Theme.arriving }

    Rectangle {
        anchors { fill: frame; topMargin: 20; bottomMargin: -20 }
        radius: frame.radius
        color: Theme.shade
    }
    WoodBar {
        id: frame
        anchors { fill: parent; topMargin: card.plateHeight / 2 }
        radius: Theme.radius * 1.5
        grains: 0
    }
    PaperPanel {
        anchors { fill: frame; margins: 30 }
        radius: Theme.radius
    }
    Column {
        id: column
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 1.6 * Theme.margin }
        width: parent.width - 4 * Theme.margin
        spacing: Theme.gap * 1.5
    }
    WoodBar {
        visible: card.title
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width - 2 * Theme.finger, titleLabel.implicitWidth + 4 * Theme.margin)
        height: card.plateHeight
        grains: 0

        LabelFace {
            id: titleLabel
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
            text: card.title
            lit: true
            wrapMode: Text.NoWrap
            font.pixelSize: Theme.titleSize
            fontSizeMode: Text.Fit
        }
    }
    Item {
        id: cornerSlot
        anchors { right: parent.right; top: frame.top; rightMargin: -Theme.gap; topMargin: -Theme.gap }
        width: childrenRect.width
        height: childrenRect.height
    }
}
