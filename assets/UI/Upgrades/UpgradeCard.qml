import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// What the upgrade dialogs share: the item, its cards, and what its next level costs.
DialogCard {
    id: card

    required property CardUpgradeView view
    required property var dialog
    property bool isInFront: true  // a neighbour that looks in at the edge has no button to close
    property alias details: details.data  // under the picture
    property alias choice: choice.data    // beside the upgrade button

    title: view.nameText

    corner: IconButton {
        objectName: "closeButton"
        visible: card.isInFront
        art: "Icons/Close"
        tone: Theme.danger
        eventButtonID: "close_btn_" + card.view.templateName
        onClicked: card.dialog.Close()

        TutorialAnchor {}
    }

    CardPortrait {
        id: portrait
        Layout.fillWidth: true
        Layout.preferredHeight: 440
        view: card.view

        Connections { target: card.view; function onUpgraded() { portrait.celebrate() } }
    }
    RowLayout { id: details; visible: children.length > 0; z: 2; Layout.alignment: Qt.AlignCenter }
    LabelFace { Layout.minimumHeight: 2.6 * size; text: card.view.descText }
    RowLayout {
        spacing: Theme.gap

        Picture { art: "Icons/Cards" }
        CardProgress {
            objectName: "cardProgress"
            Layout.fillWidth: true
            implicitHeight: 76
            cards: card.view.cards
            towerCards: card.view.cardsCost || 1
            isMaxLevel: card.view.isMaxLevel
            showUpgradeIcon: false
        }
    }

    footer: [
        LabelFace {
            objectName: "lockedText"
            visible: !card.view.isUnlocked
            width: 860
            height: 170
            text: Loc.alize("upgrade_locked")
            color: Theme.inkSoft
        },
        Row { id: choice; visible: card.view.isUnlocked },
        ValueLabel {
            objectName: "maxText"
            visible: card.view.isUnlocked && card.view.isMaxLevel
            width: 440
            height: 170
            text: Loc.alize("upgrade_max")
            color: Theme.inkSoft
        },
        TextButton {
            objectName: "upgradeButton"
            visible: card.view.isUnlocked && !card.view.isMaxLevel
            enabled: card.view.canUpgrade
            width: 440
            height: 170
            caption: Loc.alize("upgrade_button", { level: card.view.level + 1 })
            art: "Icons/Hammer"
            text: Format.Number(card.view.hammersCost)
            textColor: card.view.lacksHammers ? Theme.tooHigh : Theme.cream
            tone: card.view.lacksHammers ? Theme.paleGold : Theme.go
            eventButtonID: "upgrade_btn_" + card.view.templateName
            onClicked: card.view.OnUpgradeClicked()

            TutorialAnchor {}
        }
    ]
}
