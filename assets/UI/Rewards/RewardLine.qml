import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A RewardLineItem: its icon, then its amount or its discount, over the time for which it lasts.
Row {
    id: line

    required property var item
    property real size: 110
    property bool lit: false

    Layout.alignment: Qt.AlignCenter
    visible: item.isShown
    spacing: Theme.smallGap

    Icon {
        width: line.size
        height: width
        asset: line.item.icon
    }
    Column {
        anchors.verticalCenter: parent.verticalCenter

        ValueLabel { visible: text; text: line.item.quantity; lit: line.lit; size: 0.46 * line.size }
        ValueLabel { visible: text; text: line.item.discount; lit: true; color: Theme.gain; size: 0.4 * line.size }
        Row {
            visible: line.item.timer
            spacing: Theme.line

            Picture { anchors.verticalCenter: parent.verticalCenter; art: "Icons/Clock"; size: Theme.captionSize }
            ValueLabel { text: line.item.timer; lit: line.lit; size: Theme.captionSize }
        }
    }
}
