import QtQuick
import Zedoza.Game

// Rocks and pulses items now and then, while it is visible and enabled, to draw the eye. Times are ms.
Item {
    id: jiggler

    property list<Item> backAndForth
    property list<Item> pulsed
    property int delay: 3000  // from one jiggle to the next
    property int jiggleDuration: 600
    property real rotateAmount: 8  // degrees
    property real punchAmount: 1.12

    readonly property int quarter: jiggleDuration / 4

    function jiggleNow() { jiggle.restart() }

    SequentialAnimation {
        running: jiggler.Sight.isClear && jiggler.enabled
        loops: Animation.Infinite

        Wait { duration: jiggler.delay }
        ScriptAction { script: jiggler.jiggleNow() }
    }
    ParallelAnimation {
        id: jiggle

        SequentialAnimation {
            NumberAnimation { targets: jiggler.backAndForth; property: "rotation"; to: -jiggler.rotateAmount; duration: jiggler.quarter; easing.type: Easing.OutBack }
            NumberAnimation { targets: jiggler.backAndForth; property: "rotation"; to: jiggler.rotateAmount; duration: 2 * jiggler.quarter; easing.type: Easing.OutBack }
            NumberAnimation { targets: jiggler.backAndForth; property: "rotation"; to: 0; duration: jiggler.quarter; easing.type: Easing.OutBack }
        }
        SequentialAnimation {
            NumberAnimation { targets: jiggler.pulsed; property: "scale"; to: jiggler.punchAmount; duration: jiggler.quarter }
            Wait { duration: jiggler.quarter }
            NumberAnimation { targets: jiggler.pulsed; property: "scale"; to: 1; duration: jiggler.quarter }
        }
    }
}
