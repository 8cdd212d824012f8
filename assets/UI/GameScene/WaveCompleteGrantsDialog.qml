import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Each reward is a card that turns over.
WaveCompleteGrantsDialog {
    id: dialog

    readonly property bool isTowerClass: page === WaveCompleteGrantsDialog.TowerClassPage
    readonly property color tone: isTowerClass ? classColor : Theme.glow

    onChanged: reveal.restart()

    SequentialAnimation {
        id: reveal

        PropertyAction { target: card; property: "turn"; value: 180 }
        PropertyAction { target: continueButton; property: "opacity"; value: 0 }
        NumberAnimation { target: card; property: "scale"; from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
        ScriptAction { script: if (dialog.isTowerClass) leaves.play() }
        NumberAnimation { target: card; property: "turn"; to: 0; duration: 1.4 * Theme.slow; easing.type: Theme.arriving }
        NumberAnimation { target: continueButton; property: "opacity"; to: 1; duration: Theme.normal }
    }

    Item {
        id: rays

        readonly property int count: 12

        anchors.centerIn: card
        visible: dialog.isTowerClass
        scale: 1 - card.turn / 180

        NumberAnimation on rotation { from: 0; to: 360; duration: 60 * Theme.slow; loops: Animation.Infinite; running: rays.Sight.isClear }

        Repeater {
            model: rays.count

            Rectangle {
                required property int index

                x: -width / 2
                y: -height
                width: 150
                height: 1150
                rotation: index * 360 / rays.count
                transformOrigin: Item.Bottom
                gradient: Gradient {
                    GradientStop { position: 0; color: Qt.alpha(dialog.tone, 0) }
                    GradientStop { position: 1; color: Qt.alpha(dialog.tone, 0.6) }
                }
            }
        }
    }
    LanternGlow {
        anchors.centerIn: card
        width: 2000
        height: width
    }
    LeafBurst {
        id: leaves
        anchors.centerIn: card
        count: 36
        reach: 1100
    }
    LabelFace {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: card.top; bottomMargin: Theme.margin }
        width: 1100
        text: dialog.title
        lit: true
        wrapMode: Text.NoWrap
        size: Theme.bannerSize
        fontSizeMode: Text.HorizontalFit
        scale: card.scale
    }

    Item {
        id: card

        property real turn: 180  // degrees; the back shows first

        anchors.centerIn: parent
        width: 800
        height: 1120
        transform: Rotation { origin { x: card.width / 2; y: card.height / 2 } axis { x: 0; y: 1; z: 0 } angle: card.turn }

        WoodBar {
            anchors.fill: parent
            radius: 60
            grains: 0
        }
        Rectangle {
            visible: card.turn >= 90
            anchors { fill: parent; margins: 44 }
            radius: 36
            color: Theme.wood[2]
            border { width: Theme.line; color: Theme.brass[1] }

            Picture {
                anchors.centerIn: parent
                width: 420
                height: width
                art: "Icons/Star_Large"
            }
        }
        Item {
            visible: card.turn < 90
            anchors { fill: parent; margins: 36 }

            PaperPanel {
                anchors.fill: parent
                radius: 36
            }
            Rectangle {
                id: stand
                width: parent.width
                height: 600
                radius: 36
                border { width: Theme.line; color: Theme.ink }
                gradient: Gradient {
                    GradientStop { position: 0; color: Qt.lighter(dialog.tone, 1.25) }
                    GradientStop { position: 1; color: Qt.darker(dialog.tone, 1.5) }
                }

                Icon {
                    anchors.centerIn: parent
                    width: 480
                    height: width
                    isHero: true
                    asset: dialog.page === WaveCompleteGrantsDialog.TowerSlotPage ? "Art/Board/Placement" : dialog.icon
                }
            }
            Item {
                anchors { top: stand.bottom; bottom: parent.bottom; left: parent.left; right: parent.right; margins: 36 }

                Column {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    spacing: Theme.gap

                    LabelFace {
                        width: parent.width
                        text: dialog.message
                        display: true
                        size: Theme.headingSize
                    }
                    LabelFace {
                        visible: text
                        width: parent.width
                        text: dialog.description
                        color: Theme.inkSoft
                    }
                }
            }
        }
    }
    TextButton {
        id: continueButton
        objectName: "continueButton"
        anchors { horizontalCenter: parent.horizontalCenter; top: card.bottom; topMargin: 1.5 * Theme.margin }
        width: 460
        enabled: opacity > 0  // nobody taps a surprise away
        text: Loc.alize(Loc.Embedded, "buttontext_ok")
        onClicked: dialog.ShowNextGrant()
    }
}
