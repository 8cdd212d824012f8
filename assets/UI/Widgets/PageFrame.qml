import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The body of a dialog or scene that takes the whole screen. It holds what a DialogCard holds.
Rectangle {
    id: page

    property string title
    property var closes  // the dialog or scene: gives it a back button, which does what the back key does
    property alias corner: cornerSlot.data  // at the right of the title: a wallet, a help button
    property alias header: sheet.header
    default property alias content: sheet.content
    property alias footer: sheet.footer

    anchors.fill: parent
    color: Theme.night
    Sight.covers: true
    Sight.hides: true

    WoodBar {
        anchors { fill: parent; margins: -Theme.radius }
        grains: 0
    }
    SafeFrame {
        RowLayout {
            id: bar
            anchors { left: paper.left; right: paper.right; top: parent.top; topMargin: 1.5 * Theme.gap }
            height: Theme.finger
            spacing: 1.5 * Theme.gap

            IconButton {
                objectName: "closeButton"
                visible: !!page.closes
                art: "Icons/Back"
                tone: Theme.gold
                onClicked: page.closes.OnEscapePressed()
            }
            LineLabel {
                text: page.title
                lit: true
                size: Theme.titleSize
            }
            RowLayout {
                id: cornerSlot
                Layout.fillWidth: false
                spacing: Theme.gap
            }
        }
        PaperPanel {
            id: paper
            anchors { horizontalCenter: parent.horizontalCenter; top: bar.bottom; bottom: parent.bottom; margins: 1.5 * Theme.gap }
            width: Math.min(Theme.pageWidth, parent.width - 2 * Theme.gap)
            radius: Theme.radius

            Sheet {
                id: sheet
                anchors { fill: parent; margins: Theme.margin; leftMargin: 28; rightMargin: 28 }
            }
        }
    }
}
