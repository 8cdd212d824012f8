import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

// A trail that winds down the sheet from stage to stage.
MapPanel {
    id: map

    PanelSlide {
        panel: map

        sourceComponent: PageFrame {
            title: Loc.alize("hud_map")
            closes: map

            corner: ValueLabel { objectName: "mapWaveText"; Layout.rightMargin: Theme.gap; text: map.mapWaveText; lit: true; size: Theme.buttonSize }

            ScrollingListView {
                id: nodes
                objectName: "mapNodes"
                model: map.mapNodes
                spacing: 0
                Component.onCompleted: map.GoToPlayer()

                delegate: Item {
                    id: node

                    required property int index
                    required property string name
                    required property url background
                    required property int unlockWave
                    required property bool isLocked
                    required property bool isComplete
                    required property bool isCurrent
                    required property bool followsComplete

                    readonly property int side: index % 2 ? 1 : -1
                    readonly property int swing: 330  // from the middle to either side

                    width: nodes.cellWidth
                    height: 376

                    // Footsteps: half the way to the next stage, and the other half of the way from the one before.
                    Repeater {
                        model: 7

                        Rectangle {
                            required property int index
                            readonly property bool isAhead: index < 4
                            readonly property real along: (isAhead ? index + 3 : index - 1) / 12  // the first two lie under the view
                            readonly property real down: node.height * (0.5 + 4 * (along - 0.5) ** 3)

                            visible: isAhead ? node.index < nodes.count - 1 : node.index > 0
                            x: node.width / 2 + node.side * node.swing * (1 - 2 * along) - width / 2
                            y: node.height / 2 + (isAhead ? down : -down) - height / 2
                            width: 24
                            height: width
                            radius: width / 2
                            color: (isAhead ? node.isComplete : node.followsComplete) ? Theme.go[1] : Theme.paper[2]
                        }
                    }
                    GameButton {
                        id: view
                        x: node.width / 2 + node.side * node.swing - width / 2
                        anchors.verticalCenter: parent.verticalCenter
                        width: 400
                        height: 304
                        enabled: !node.isLocked
                        scale: pressed ? 0.97 : 1
                        onClicked: map.LoadWorldView()

                        Later {
                            anchors.fill: parent
                            turn: 1

                            sourceComponent: StageView {
                                background: node.background
                                isLocked: node.isLocked
                                isComplete: node.isComplete
                                isCurrent: node.isCurrent
                            }
                        }
                    }
                    Column {
                        x: node.side < 0 ? view.x + view.width + Theme.margin : view.x - width - Theme.margin
                        anchors.verticalCenter: parent.verticalCenter
                        width: 600

                        Heading {
                            width: parent.width
                            horizontalAlignment: node.side < 0 ? Text.AlignLeft : Text.AlignRight
                            text: node.name
                            color: node.isLocked ? Theme.inkSoft : Theme.ink
                        }
                        LabelFace {
                            width: parent.width
                            horizontalAlignment: node.side < 0 ? Text.AlignLeft : Text.AlignRight
                            text: Loc.alize("map_from_wave", { wave: node.unlockWave })
                            color: Theme.wood[2]  // the last one stands before the skyline
                        }
                    }
                }
            }

            footer: TextButton {
                objectName: "worldButton"
                art: "Hud/Map"
                text: Loc.alize("map_travel")
                onClicked: map.LoadWorldView()
            }
        }
    }
}
