import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

ChestOpenedDialog {
    id: dialog

    readonly property bool isOpen: phase >= ChestOpenedDialog.Open

    onIsOpenChanged: leaves.play()

    ScreenDim {  // a second one: the words stand on no card, and the shop is bright
        anchors.margins: -2 * Theme.pageWidth

        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.quick }
    }
    GameButton {
        objectName: "continueButton"
        anchors.fill: parent
        playClickSound: false
        onClicked: dialog.OnScreenTapped()
    }
    Item {
        anchors.centerIn: parent
        scale: dialog.isOpen ? 1.5 : 0.9

        Behavior on scale { NumberAnimation { duration: Theme.slow; easing.type: Theme.arriving } }

        LanternGlow { anchors.centerIn: parent; size: 1700 }
    }
    LeafBurst { id: leaves; anchors.centerIn: parent; count: 40; reach: 1000 }
    Item {
        anchors.centerIn: parent
        visible: dialog.phase !== ChestOpenedDialog.RewardsShown

        NumberAnimation on scale { from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }

        LabelFace {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: chest.top; bottomMargin: 2 * Theme.margin }
            width: 1100
            text: dialog.chestNameText
            lit: true
            size: Theme.bannerSize
        }
        Icon {
            id: chest
            anchors.centerIn: parent
            size: 720
            asset: dialog.isOpen ? dialog.openChest : dialog.closedChest

            Invitation { target: chest; isOn: dialog.phase === ChestOpenedDialog.Shut }
            SequentialAnimation on rotation {
                running: dialog.phase === ChestOpenedDialog.Rattling
                loops: Animation.Infinite
                alwaysRunToEnd: true

                NumberAnimation { to: -7; duration: Theme.quick / 4 }
                NumberAnimation { to: 7; duration: Theme.quick / 2 }
                NumberAnimation { to: 0; duration: Theme.quick / 4 }
            }
        }
        ValueLabel {
            anchors { horizontalCenter: parent.horizontalCenter; top: chest.bottom; topMargin: 2 * Theme.margin }
            visible: dialog.phase === ChestOpenedDialog.Shut
            text: Loc.alize("chest_tap_to_open")
            lit: true
            size: Theme.headingSize
        }
    }
    Loader {
        anchors.fill: parent
        active: dialog.phase === ChestOpenedDialog.RewardsShown

        sourceComponent: Item {
            DialogCard {
                title: dialog.chestNameText

                Note { visible: dialog.hasSubscriberBonus; text: Loc.alize("chest_subscriber_bonus") }
                Note { visible: dialog.hasNewTower; text: Loc.alize("chest_new_tower") }
                Item {
                    id: table

                    readonly property int columns: rewards.count === 4 ? 2 : Math.min(3, rewards.count)

                    Layout.alignment: Qt.AlignCenter
                    implicitWidth: columns * (310 + Theme.smallGap) - Theme.smallGap
                    implicitHeight: Math.ceil(rewards.count / Math.max(1, columns)) * (440 + Theme.smallGap) - Theme.smallGap

                    Repeater {
                        id: rewards
                        objectName: "chestRewards"
                        model: dialog.rewards

                        ChestReward {
                            readonly property int line: Math.floor(index / table.columns)
                            readonly property int inLine: Math.min(table.columns, rewards.count - line * table.columns)

                            x: table.width / 2 + (index % table.columns - inLine / 2) * (width + Theme.smallGap) + Theme.smallGap / 2
                            y: line * (height + Theme.smallGap)
                        }
                    }
                }

                footer: TextButton {
                    objectName: "collectButton"
                    text: Loc.alize("reward_collect")
                    onClicked: dialog.OnScreenTapped()
                }
            }
        }
    }
}
