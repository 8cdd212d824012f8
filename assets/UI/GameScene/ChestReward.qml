import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// A ChestRewardListItem: they spring up one after the other.
Slip {
    id: reward
    objectName: "chestReward"

    required property int index
    required property string displayNameText
    required property string amountText
    required property string icon
    required property int rarity
    required property string rarityText
    required property string rarityIcon
    required property int cards
    required property int towerCards
    required property bool isMaxLevel

    readonly property var tone: towerCards ? Theme.rarities[rarity] : Theme.paper

    width: 310
    height: 440
    highlighted: rarity > 0

    SequentialAnimation on scale {
        NumberAnimation { from: 0; to: 0; duration: reward.index * Theme.quick / 2 }
        NumberAnimation { to: 1; duration: Theme.normal; easing.type: Theme.arriving }
    }

    Rectangle {
        id: stand
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 16 }
        height: 250
        radius: Theme.smallRadius
        border { width: Theme.line; color: Theme.ink }
        gradient: Gradient {
            GradientStop { position: 0; color: reward.tone[0] }
            GradientStop { position: 1; color: reward.tone[1] }
        }

        LanternGlow { anchors.centerIn: parent; visible: reward.rarity > 0; size: 380 }
        Icon { anchors { centerIn: parent; verticalCenterOffset: reward.towerCards ? 0 : -28 } size: reward.towerCards ? 210 : 150; asset: reward.icon }
        Icon { x: 10; y: 10; visible: reward.towerCards; size: 64; asset: reward.rarityIcon }
        ValueLabel {
            anchors { right: parent.right; bottom: parent.bottom; rightMargin: 16; bottomMargin: 4 }
            text: "+" + reward.amountText
            lit: true
            size: Theme.buttonSize
        }
    }
    LabelFace {
        anchors { left: stand.left; right: stand.right; top: stand.bottom; bottom: kind.top }
        text: reward.displayNameText
        size: Theme.captionSize
        fontSizeMode: Text.Fit
    }
    ValueLabel {
        id: kind
        anchors { horizontalCenter: parent.horizontalCenter; bottom: progress.visible ? progress.top : parent.bottom; bottomMargin: progress.visible ? 6 : 40 }
        text: reward.rarityText
        color: Theme.inkSoft
        size: 32
    }
    CardProgress {
        id: progress
        anchors { left: stand.left; right: stand.right; bottom: parent.bottom; bottomMargin: 16 }
        visible: reward.towerCards
        height: 56
        cards: reward.cards
        towerCards: reward.towerCards || 1
        isMaxLevel: reward.isMaxLevel
        showUpgradeIcon: false
    }
}
