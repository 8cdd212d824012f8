import QtQuick
import UI.Kit
import Zedoza.Game

// A dialog's body, in the middle of the safe area: a paper sheet in a wooden frame, its title on a plate above. It is as
// high as its children, which line up below each other and scroll when the screen is too small; a list makes it tall.
Item {
    id: card

    property string title
    property var closes  // the dialog: gives it a close button, which does what the back key does
    property alias corner: cornerSlot.data  // in that button's place
    property alias header: sheet.header
    default property alias content: sheet.content
    property alias footer: sheet.footer
    property real dusk: 0  // dims the sheet while a question lies over it, up to 1

    readonly property int plateHeight: title ? 150 : 0
    readonly property int above: title || closes ? 190 : 2 * Theme.margin
    readonly property int below: 1.6 * Theme.margin

    readonly property var input: Qt.inputMethod
    readonly property real keyboardRoom: input.visible && input.keyboardRectangle.height > 0 ? parent.height - parent.mapFromItem(null, 0, input.keyboardRectangle.y).y : 0
    readonly property real bottomRoom: Math.max(SafeArea.bottom, keyboardRoom)

    anchors { centerIn: parent; verticalCenterOffset: (SafeArea.top - bottomRoom) / 2 }
    width: Theme.cardWidth
    height: Math.min(Math.max(520, above + sheet.greatestHeight + below), parent.height - SafeArea.top - bottomRoom - Theme.finger)

    NumberAnimation on scale { from: 0.86; to: 1; duration: Theme.normal; easing.type: Theme.arriving }

    // Cuts nothing off: under a clip Qt joins its drawing calls though the card is scaled.
    Item {
        anchors { fill: parent; margins: -2 * Theme.pageWidth }
        clip: true

        Item {
            anchors { fill: parent; margins: 2 * Theme.pageWidth }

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
            Sheet {
                id: sheet
                anchors { fill: parent; margins: 56; topMargin: card.above; bottomMargin: card.below }
            }
            Rectangle {
                anchors { fill: frame; margins: 30 }
                visible: card.dusk > 0
                radius: Theme.radius
                color: Theme.dim
                opacity: card.dusk

                TouchShield { enabled: card.dusk === 1 }
            }
            WoodBar {
                visible: card.title
                anchors.horizontalCenter: parent.horizontalCenter
                width: Math.min(parent.width - 2 * Theme.finger, titleLabel.width + 4 * Theme.margin)
                height: card.plateHeight
                grains: 0

                ValueLabel {
                    id: titleLabel
                    anchors.centerIn: parent
                    scale: Math.min(1, (parent.width - 2 * Theme.margin) / width)
                    text: card.title
                    lit: true
                    size: Theme.titleSize
                }
            }
            Row {
                id: cornerSlot
                anchors { right: parent.right; top: frame.top; rightMargin: -Theme.gap; topMargin: -Theme.margin }

                Repeater {
                    model: card.closes ? 1 : 0

                    IconButton {
                        objectName: "closeButton"
                        art: "Icons/Close"
                        tone: Theme.danger
                        onClicked: card.closes.OnEscapePressed()
                    }
                }
            }
        }
    }
}
