import QtQuick
import UI.Kit
import Zedoza.Game

// The wave bar: a trail that moves on with every wave.
WaveBar {
    id: bar

    readonly property int finishedWidth: 60
    readonly property int nextWidth: 264
    // With two next waves or fewer beside it, the current one fills the bar.
    readonly property int currentWidth: width - 34 - nextWidth * Math.min(2, segments.length - 1 - curBarIndex)

    signal replayClicked

    implicitHeight: 132

    WoodBar {
        anchors.fill: parent
        grains: 0
    }
    Item {
        anchors { fill: parent; leftMargin: Theme.line + Theme.gap; rightMargin: Theme.line }  // what was walked ends behind the portrait
        clip: true

        Row {
            x: -bar.curBarIndex * bar.finishedWidth
            Behavior on x { NumberAnimation { duration: Theme.slow; easing.type: Theme.moving } }

            Repeater {
                model: bar.segments

                Loader {
                    id: place

                    required property int index
                    required property WaveBarSegment modelData

                    property real growth: modelData.phase === WaveBarSegment.Current ? 1 : 0  // from its least width to its greatest
                    Behavior on growth { NumberAnimation { duration: Theme.slow; easing.type: Theme.moving } }

                    readonly property int leastWidth: modelData.phase === WaveBarSegment.Finished ? bar.finishedWidth : bar.nextWidth

                    width: leastWidth + growth * (bar.currentWidth - leastWidth)
                    height: bar.height
                    active: index >= bar.curBarIndex - 1 && index <= bar.curBarIndex + 2
                    sourceComponent: WaveMark {
                        segment: place.modelData
                        progress: bar.progress
                        growth: place.growth
                        onReplayClicked: bar.replayClicked()
                    }
                }
            }
        }
    }
}
