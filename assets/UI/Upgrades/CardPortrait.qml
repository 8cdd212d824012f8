import QtQuick
import UI.Kit
import Zedoza.Game

// A tower, a power-up or a utility on its stand, with its level; a tower's stand tells its rarity.
Rectangle {
    id: portrait

    required property CardUpgradeView view

    readonly property var tone: !view.isUnlocked ? Theme.asleep : view.rarityText ? Theme.rarities[view.rarity] : Theme.paper

    function celebrate() { joy.restart(); leaves.play() }

    component Tag: Rectangle {
        property alias text: label.text

        visible: text
        width: label.width + 1.5 * Theme.gap
        height: label.height + Theme.line
        radius: Theme.smallRadius
        color: Theme.ink

        ValueLabel { id: label; anchors.centerIn: parent; color: Theme.cream; size: parent.parent.height > 300 ? Theme.textSize : 32 }
    }

    radius: Theme.smallRadius
    border { width: Theme.line; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: portrait.tone[0] }
        GradientStop { position: 1; color: portrait.tone[1] }
    }

    Icon {
        id: icon
        anchors.centerIn: parent
        width: 0.86 * parent.height
        height: width
        opacity: portrait.view.isUnlocked ? 1 : 0.35
        asset: portrait.view.icon

        NumberAnimation on scale { id: joy; running: false; from: 1.35; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
    Picture {
        anchors.centerIn: parent
        visible: !portrait.view.isUnlocked
        art: "Icons/Lock"
        size: 0.42 * parent.height
    }
    Tag {
        objectName: "levelText"
        text: portrait.view.isUnlocked ? Loc.alize("upgrade_level", { level: portrait.view.level }) : ""
    }
    Tag {
        anchors { right: parent.right; bottom: parent.bottom }
        text: portrait.view.rarityText
    }
    LeafBurst { id: leaves; anchors.centerIn: parent }
}
