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

    readonly property bool isTall: height > 2 * width  // its corners at the top are out of a thumb's reach

    // How far down an item is filled: a list may be shorter than its place.
    function depthOf(item: Item): real {
        if (!item.visible) return 0
        if (item instanceof Flickable) return Math.min(item.height, item.contentHeight)
        if (!item.Layout.fillHeight && !(item instanceof ColumnLayout)) return item.height
        let depth = 0
        for (let i = 0; i < item.children.length; ++i)
            depth = Math.max(depth, item.children[i].y + depthOf(item.children[i]))
        return depth
    }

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

            Item {
                id: head
                visible: !!page.closes && !page.isTall
                implicitWidth: Theme.finger
                implicitHeight: Theme.finger
            }
            LineLabel {
                Layout.leftMargin: head.visible ? 0 : Theme.gap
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

            Picture {
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.line }
                height: width * 0.3
                visible: sheet.y + sheet.headRoom + page.depthOf(sheet.lines) < y  // never behind what is written
                art: "Village/Skyline"
                opacity: 0.15
            }
            Sheet {
                id: sheet
                anchors { fill: parent; margins: Theme.margin; leftMargin: 28; rightMargin: 28 }
                footIndent: page.closes && page.isTall ? Theme.finger + Theme.gap : 0
            }
            IconButton {
                parent: page.isTall ? sheet : head
                objectName: "closeButton"
                anchors { left: parent.left; bottom: parent.bottom }
                visible: !!page.closes
                art: "Icons/Back"
                tone: Theme.gold
                onClicked: page.closes.OnEscapePressed()
            }
        }
    }
}
