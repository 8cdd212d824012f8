import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// One wave of the trail: who comes, how far it is fought, and what it brings.
Item {
    id: mark

    required property WaveBarSegment segment
    required property real progress
    required property real growth  // 1: the current one has all its room

    readonly property bool isCurrent: segment.phase === WaveBarSegment.Current
    readonly property bool isFinished: segment.phase === WaveBarSegment.Finished

    signal replayClicked

    Rectangle {
        visible: !mark.isCurrent
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        height: 14
        color: mark.isFinished ? Theme.go[1] : Theme.wood[2]
    }
    Item {
        visible: !mark.isFinished
        anchors.fill: parent

        Rectangle {
            id: circle
            anchors.verticalCenter: parent.verticalCenter
            width: mark.isCurrent ? 116 : 92
            height: width
            radius: width / 2
            color: mark.segment.isBoss ? Theme.danger[1] : mark.isCurrent ? Theme.cream : Theme.wood[2]
            border { width: Theme.line; color: Theme.ink }

            Rectangle {
                anchors { fill: parent; margins: 2 * Theme.line }
                radius: width / 2
                color: mark.segment.enemyColor
            }
            Icon {
                anchors { fill: parent; margins: 2 * Theme.line }
                asset: mark.segment.enemyIcon
            }
        }
        LabelFace {
            visible: !mark.isCurrent
            anchors { horizontalCenter: circle.horizontalCenter; verticalCenter: circle.bottom; verticalCenterOffset: -8 }
            text: mark.segment.waveNumber
            lit: true
            size: Theme.captionSize
        }
        Column {
            visible: mark.isCurrent
            anchors { left: circle.right; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
            width: parent.width - 274
            opacity: 4 * mark.growth - 3  // the words wait until the next waves have made room

            LabelFace {
                text: Loc.alize("wave_id", { wave: mark.segment.waveNumber })
                lit: true
                size: Theme.buttonSize
            }
            ProgressBar {
                width: parent.width
                height: 46
                value: mark.progress
                tone: Theme.danger
            }
        }
        Icon {
            visible: !mark.segment.canReplay
            anchors { right: parent.right; rightMargin: mark.isCurrent ? Theme.smallGap : 56; verticalCenter: parent.verticalCenter }
            width: mark.isCurrent ? 108 : 84
            height: width
            asset: mark.segment.rewardIcon
        }
        IconButton {
            objectName: "replayBossButton"
            visible: mark.segment.canReplay
            anchors { left: circle.right; leftMargin: Theme.smallGap; verticalCenter: parent.verticalCenter }
            height: mark.height - Theme.smallGap
            art: "Icons/Play"
            tone: Theme.danger
            eventButtonID: "replay_boss"
            onClicked: mark.replayClicked()
        }
    }
}
