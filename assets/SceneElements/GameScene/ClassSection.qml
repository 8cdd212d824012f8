import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

TowerClassContainer {
    id: container

    // A bubble that is open stays where it is.
    function explain(text: string, top: real, pointsTo: real) {
        if (bubble.visible) return
        bubble.y = top
        bubble.pointsTo = pointsTo
        bubble.show(text)
    }

    Layout.fillWidth: true
    Layout.fillHeight: false
    implicitHeight: section.height

    MenuSection {
        id: section
        width: parent.width
        title: container.classNameText
        tone: container.classColor
        etids: container.towerEtids
        onEntryClicked: etid => container.OnTowerListItemClicked(etid)

        corner: GameButton {
            objectName: "bonusDmgButton"
            visible: container.bonusDmgText
            width: bonus.width
            height: Theme.finger
            onClicked: container.explain(container.bonusDmgInfoText, 116, 0.94)

            RowLayout {
                id: bonus
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.smallGap

                ValueLabel { text: container.bonusDmgText }
                Picture { art: "Hud/Hint"; size: 64 }
            }
        }
        above: RowLayout {
            visible: container.hasPrestiged
            width: parent.width

            GameButton {
                objectName: "prestigeInfoButton"
                Layout.fillWidth: true
                implicitHeight: Theme.finger
                onClicked: container.explain(container.prestigeInfoText, 280, 0.25)

                ClassStars { x: Theme.gap; anchors.verticalCenter: parent.verticalCenter; stars: container.stars; size: 96 }
            }
            TextButton {
                objectName: "classUpgradeButton"
                art: "Icons/Scroll"
                text: container.upgradeButtonText
                textColor: container.canUpgrade ? Theme.cream : Theme.tooHigh
                tone: container.canUpgrade ? Theme.gold : Theme.paleGold
                onClicked: container.OnUpgradeClicked()
            }
        }
    }
    InfoBubble { id: bubble; x: Theme.margin; width: parent.width - 2 * Theme.margin }
}
