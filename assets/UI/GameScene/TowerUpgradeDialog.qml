import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

TowerUpgradeDialog {
    id: root

    readonly property real panelSpacing: Math.max(1120, width / 2 + 470)  // the neighbours look in at the edges

    Item {
        anchors.fill: parent

        SwipeHandler {
            onActiveChanged: if (active) root.OnBeginDrag()
            onMoved: distance => root.OnDrag(distance)
        }
        Item {
            property real shownIndex: root.activePanelIndex  // this moves, so that a new width applies at once

            x: -root.panelSpacing * shownIndex
            width: parent.width
            height: parent.height

            Behavior on shownIndex { enabled: panels.count > 0; NumberAnimation { duration: 300; easing.type: Easing.OutCubic } }

            Repeater {
                id: panels
                objectName: "towerPanels"
                model: root.towerEtids.length

                TowerUpgradePanel {
                    id: panel

                    required property int index

                    x: root.panelSpacing * index
                    width: root.width
                    height: root.height
                    etid: root.towerEtids[index]

                    Later {
                        readonly property int away: Math.abs(panel.index - root.activePanelIndex)

                        anchors.fill: parent
                        turn: (away - 0.4) * root.panelSpacing < root.width / 2 ? 0 : away  // at once what shows as the cards begin to grow

                        sourceComponent: Item {
                            UpgradeCard {
                                id: card
                                width: 1060
                                view: panel
                                dialog: root
                                isInFront: panel.index === root.activePanelIndex

                                details: GameButton {
                                    objectName: "powerInfoButton"
                                    implicitWidth: power.width
                                    implicitHeight: Theme.finger
                                    Layout.topMargin: -Theme.gap
                                    Layout.bottomMargin: -Theme.margin
                                    onClicked: bubble.show(Loc.alize("power_info"))

                                    RowLayout {
                                        id: power
                                        anchors.verticalCenter: parent.verticalCenter
                                        spacing: Theme.gap

                                        ValueLabel {
                                            objectName: "powerText"
                                            text: Loc.alize("tower_power", { power: panel.powerText })
                                            size: Theme.buttonSize
                                        }
                                        Picture { art: "Hud/Hint"; size: 68 }
                                    }
                                    InfoBubble { id: bubble; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top } width: 860; stay: 4000; isBelow: false }
                                }
                                choice: TextButton {
                                    objectName: "setActiveButton"
                                    width: 420
                                    height: 170
                                    enabled: !panel.isActive
                                    text: Loc.alize(panel.isActive ? "tower_is_active" : "tower_set_active")
                                    tone: Theme.calm
                                    eventButtonID: "set_active_btn_" + panel.templateName
                                    onClicked: panel.OnSetActiveClicked()
                                }
                            }
                            GameButton {
                                anchors.fill: card
                                visible: !card.isInFront
                                onClicked: root.MoveToPanel(panel.index)
                            }
                            Rectangle {
                                anchors { fill: dots; margins: -Theme.gap / 1.5 }
                                visible: dots.visible
                                radius: height / 2
                                color: Theme.ink
                            }
                            Row {
                                id: dots
                                anchors { horizontalCenter: card.horizontalCenter; top: card.bottom; topMargin: Theme.margin }
                                visible: card.isInFront
                                spacing: Theme.gap

                                Repeater {
                                    model: panels.count

                                    Rectangle {
                                        required property int index

                                        width: 1.5 * Theme.gap
                                        height: width
                                        radius: width / 2
                                        color: index === panel.index ? Theme.gold[0] : Theme.asleep[1]
                                    }
                                }
                            }
                        }
                    }
                }
            }
        }
    }
}
