import QtQuick
import UI.Kit
import Zedoza.Game

// The wave bar: a trail that moves on with every wave.
WaveBar {
    id: bar

    readonly property int finishedWidth: 60
    readonly property int nextWidth: 264
    // With two next waves or fewer beside it, the current one fills the bar.
    readonly property int currentWidth: 1112 - nextWidth * Math.min(2, segments.length - 1 - curBarIndex)

    signal replayClicked

    implicitHeight: 150

    WoodBar {
        anchors.fill: parent
        grains: 0
    }
    Item {
        anchors { fill: parent; leftMargin: Theme.line; rightMargin: Theme.line }
        clip: true

        Row {
            x: Theme.gap - bar.curBarIndex * bar.finishedWidth
            Behavior on x { NumberAnimation { duration: Theme.slow; easing.type: Theme.moving } }

            Repeater {
                model: bar.segments

                Loader {
                    id: place

                    required property int index
                    required property WaveBarSegment modelData

                    width: modelData.phase === WaveBarSegment.Finished ? bar.finishedWidth : modelData.phase === WaveBarSegment.Current ? bar.currentWidth : bar.nextWidth
                    height: bar.height
                    active: index >= bar.curBarIndex - 1 && index <= bar.curBarIndex + 2
                    sourceComponent: WaveMark {
                        segment: place.modelData
                        progress: bar.progress
                        onReplayClicked: bar.replayClicked()
                    }

                    Behavior on width { NumberAnimation { duration: Theme.slow; easing.type: Theme.moving } }
                }
            }
        }
    }
}
