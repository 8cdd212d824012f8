import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

ClassUpgradeDialog {
    id: dialog

    onUpgraded: leaves.play()

    DialogCard {
        title: dialog.classNameText
        closes: dialog

        Item {
            Layout.fillWidth: true
            implicitHeight: 380

            LanternGlow { anchors.centerIn: parent; size: 640 }
            Icon { anchors.centerIn: parent; width: 380; height: width; asset: dialog.towerIcon }
            LeafBurst { id: leaves; anchors.centerIn: parent }
        }
        ClassStars { stars: dialog.stars; size: 130 }
        Heading { objectName: "multiplierText"; text: dialog.multiplierText }
        RowLayout {
            LabelFace { objectName: "starsText"; text: dialog.starsText }
            LabelFace { objectName: "scrollsAmountText"; text: dialog.scrollsAmountText }
        }

        footer: TextButton {
            objectName: "upgradeButton"
            enabled: dialog.canUpgrade
            art: "Icons/Scroll"
            text: dialog.upgradeButtonText
            tone: Theme.gold
            onClicked: dialog.OnUpgradeClicked()
        }
    }
}
