import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A Reward: its icon over its amount.
Item {
    id: tile

    required property var reward
    property real size: 210
    property real amountSize: Math.max(Theme.captionSize, 0.22 * size)
    property bool framed: true
    property alias highlighted: slip.highlighted

    Layout.alignment: Qt.AlignCenter
    implicitWidth: size
    implicitHeight: size

    Slip {
        id: slip
        anchors.fill: parent
        visible: tile.framed
    }
    Icon {
        anchors { centerIn: parent; verticalCenterOffset: amount.text ? -0.11 * tile.size : 0 }
        width: tile.size * (amount.text ? 0.62 : 0.66)
        height: width
        asset: tile.reward.icon
        isHero: tile.size > 250
    }
    ValueLabel {
        id: amount
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 0.04 * tile.size }
        scale: Math.min(1, 0.84 * tile.width / width)
        text: tile.reward.amount
        lit: !tile.framed
        size: tile.amountSize
    }
}
