import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

PowerUpUpgradeDialog {
    id: root

    CardUpgradeView { id: powerUp; etid: root.powerUpEtid }
    UpgradeCard {
        id: card
        view: powerUp
        dialog: root
        dusk: swap.opacity

        choice: TextButton {
            objectName: powerUp.isActive ? "deactivateButton" : "activateButton"
            width: 420
            height: 170
            enabled: !swap.isShown
            text: Loc.alize(powerUp.isActive ? "power_up_deactivate" : "power_up_activate")
            tone: powerUp.isActive ? Theme.wood : Theme.go
            eventButtonID: (powerUp.isActive ? "deactivate_btn_" : "activate_btn_") + powerUp.templateName
            onClicked: {
                if (rest.running) return  // the button has turned into its opposite: a double tap would undo itself
                rest.start()
                if (powerUp.isActive) root.OnDeactivateClicked()
                else root.OnActivateClicked()
            }

            Wait { id: rest; duration: Theme.slow }
            TutorialAnchor {}
        }
    }
    WoodBar {
        id: swap

        readonly property bool isShown: root.powerUpSwapSlots.length > 0

        anchors { horizontalCenter: card.horizontalCenter; verticalCenter: card.verticalCenter }
        width: 960
        height: 390
        grains: 0
        visible: opacity > 0
        enabled: isShown
        opacity: isShown ? 1 : 0
        onIsShownChanged: if (isShown) { choices.model = Array.from(root.powerUpSwapSlots); arrival.restart() }

        Behavior on opacity { enabled: swap.opacity > 0; NumberAnimation { duration: 500; easing.type: Easing.OutCubic } }
        NumberAnimation on scale { id: arrival; running: false; from: 0; to: 1; duration: 500; easing.type: Easing.OutQuint }

        ColumnLayout {
            anchors { fill: parent; margins: Theme.gap }

            LabelFace { text: Loc.alize("power_up_swap"); lit: true }
            Row {
                Layout.alignment: Qt.AlignCenter
                spacing: 2 * Theme.margin

                Repeater {
                    id: choices
                    objectName: "swapSlots"

                    HudButton {
                        id: slot

                        required property int index
                        required property string modelData

                        caption: root.powerUpSwapNames[index]
                        plateRoom: width + 2 * Theme.margin - Theme.smallGap
                        onClicked: root.OnPowerUpSwapClicked(index)

                        Icon { anchors.fill: parent; asset: slot.modelData }
                    }
                }
            }
        }
    }
}
