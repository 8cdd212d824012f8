import QtQuick
import UI.Kit

// A label that swells into sight: by itself, or when it is told to.
LabelFace {
    id: label

    property bool beginsOnStart: true

    function triggerAnimIfRelevant() { if (!beginsOnStart) arrival.restart() }
    function playImmediate() { arrival.restart() }
    function skipAnimation() { arrival.complete() }

    ParallelAnimation {
        id: arrival
        running: label.beginsOnStart
        NumberAnimation { target: label; property: "opacity"; from: 0; to: 1; duration: Theme.normal }
        NumberAnimation { target: label; property: "scale"; from: 0.6; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
}
