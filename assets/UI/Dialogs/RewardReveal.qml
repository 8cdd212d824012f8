import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// The stage of a RewardRevealDialog: a heading, the chest, two rows of rewards, and the buttons that are its children.
SafeFrame {
    id: stage

    required property RewardRevealDialog dialog
    property string heading
    property string subheading
    property string chest  // of Art/Chests
    default property alias buttons: closeContainer.data

    readonly property int tileWidth: 320
    readonly property int tileHeight: 380
    readonly property int lines: dialog.items.length > dialog.firstRowSize ? 2 : 1

    ColumnLayout {
        anchors.centerIn: parent
        width: Theme.cardWidth
        spacing: Theme.gap

        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.normal }

        LabelFace { Layout.fillWidth: true; text: stage.heading; lit: true; wrapMode: Text.NoWrap; fontSizeMode: Text.HorizontalFit; size: Theme.bannerSize }
        Heading { objectName: "subheading"; text: stage.subheading; lit: true; color: Theme.gold[0] }
        Item {
            id: chestPlace
            Layout.fillWidth: true
            implicitHeight: 560

            LanternGlow { anchors.centerIn: parent; size: 1100; visible: stage.dialog.isChestOpen }
            Picture {
                anchors.centerIn: parent
                size: 520
                art: "Chests/" + stage.chest + (stage.dialog.isChestOpen ? "_Open" : "")
                scale: stage.dialog.isChestOpen ? 1 : 0.8

                Behavior on scale { NumberAnimation { duration: Theme.slow; easing.type: Theme.arriving } }
            }
            LeafBurst { anchors.fill: parent; visible: stage.dialog.isChestOpen; onVisibleChanged: if (visible) play() }
        }
        Item {
            id: rows
            Layout.fillWidth: true
            implicitHeight: stage.lines * (stage.tileHeight + Theme.margin)

            Repeater {
                objectName: "rewards"
                model: stage.dialog.items.length

                Slip {
                    id: tile

                    required property int index
                    readonly property var item: stage.dialog.items[index]
                    readonly property int line: index < stage.dialog.firstRowSize ? 0 : 1
                    readonly property int inLine: line ? stage.dialog.items.length - stage.dialog.firstRowSize : Math.min(stage.dialog.items.length, stage.dialog.firstRowSize)
                    readonly property real pitch: Math.min(width + Theme.gap, rows.width / inLine)
                    property real flown: 0

                    objectName: "tile"
                    x: (rows.width - width) / 2 + flown * (index - line * stage.dialog.firstRowSize - (inLine - 1) / 2) * pitch
                    y: line * (height + Theme.margin) - (1 - flown) ** 3 * (line * height + (chestPlace.height + height) / 2)
                    width: stage.tileWidth
                    height: stage.tileHeight
                    scale: pitch / (width + Theme.gap)
                    opacity: 1.5 * flown
                    highlighted: item.timerText !== ""

                    SequentialAnimation {
                        running: stage.dialog.areItemsOut

                        Wait { duration: 450 * tile.index }
                        NumberAnimation { target: tile; property: "flown"; to: 1; duration: 750 }
                    }
                    ColumnLayout {
                        anchors { fill: parent; margins: Theme.gap }
                        spacing: 0

                        Note { text: tile.item.headerText; maximumLineCount: 2; elide: Text.ElideRight }
                        Icon { Layout.alignment: Qt.AlignCenter; templateId: tile.item.iconEtid; size: 160 }
                        ValueLabel { text: tile.item.amountText || tile.item.discountText; size: Theme.buttonSize }
                    }
                    Badge { anchors.topMargin: -36; visible: tile.item.timerText !== ""; text: tile.item.timerText; tone: Theme.calm; Picture { anchors { right: parent.left; rightMargin: -size / 3; verticalCenter: parent.verticalCenter } art: "Icons/Clock"; size: 68 } }
                }
            }
        }
        RowLayout {
            id: closeContainer
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.gap
            enabled: stage.dialog.canClose
            opacity: enabled ? 1 : 0

            Behavior on opacity { NumberAnimation { duration: 600 } }
        }
    }
}
