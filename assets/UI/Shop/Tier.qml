import QtQuick
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

// A step of the progressive offer: its rewards, or a box that shows them when tapped, and its price.
Item {
    id: tier

    required property var rewards
    required property string box
    required property var price
    property bool isNext: false
    property bool isClaimed: false

    signal claimWanted

    component Goods: Row {
        property int count

        spacing: Theme.smallGap

        Repeater {
            model: parent.count

            RewardTile {
                required property int index

                reward: tier.rewards[index] ?? { icon: "", amount: "" }
                size: 180

                Ribbon {
                    anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
                    text: parent.reward.timeLabel ?? ""
                    tone: Theme.calm
                }
            }
        }
    }

    onBoxChanged: peek.complete()

    Slip { anchors.fill: parent; highlighted: tier.isNext; color: tier.isNext ? Theme.lantern : Theme.paper[1] }
    Item {
        id: shown
        anchors { left: parent.left; right: claim.left; verticalCenter: parent.verticalCenter }
        height: 220

        Goods { anchors.centerIn: parent; count: tier.box ? 0 : Math.min(3, tier.rewards.length) }
        GameButton {
            objectName: "boxButton"
            anchors.centerIn: parent
            width: parent.height
            height: width
            visible: tier.box
            onClicked: peek.start()

            Icon { anchors.fill: parent; asset: tier.box }
            Picture { anchors.left: parent.right; art: "Hud/Hint"; size: 60 }
        }
    }
    PriceButton {
        id: claim
        objectName: "claimButton"
        anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        width: 310
        price: tier.price
        enabled: tier.isNext
        scale: tier.isClaimed ? 0 : 1
        onClicked: tier.claimWanted()

        Behavior on scale { enabled: claim.scale > 0; NumberAnimation { duration: Theme.normal; easing.type: Theme.leaving } }
        Picture { x: -Theme.gap; y: -Theme.gap; visible: !tier.isNext; art: "Icons/Lock"; size: 72 }
    }
    Picture { anchors.centerIn: claim; art: "Icons/Check"; size: 160; scale: 1 - claim.scale }
    Slip {
        id: tooltip
        objectName: "boxRewards"
        anchors { fill: parent; margins: Theme.smallGap }
        visible: peek.running
        highlighted: true

        Goods { anchors.centerIn: parent; count: tooltip.visible ? Math.min(4, tier.rewards.length) : 0 }
        SequentialAnimation {
            id: peek
            PropertyAction { target: tooltip; property: "opacity"; value: 1 }
            NumberAnimation { target: tooltip; property: "scale"; from: 0; to: 1; duration: Theme.slow; easing.type: Easing.OutBounce }
            Wait { duration: 3000 }
            NumberAnimation { target: tooltip; property: "opacity"; to: 0; duration: Theme.slow }
        }
    }
}
