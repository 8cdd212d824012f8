import QtQuick
import UI.Widgets

// A list that grows at its end, and takes along a reader who is there.
ScrollingListView {
    id: list

    readonly property real distanceToEnd: originY + contentHeight - height - contentY

    // Called before a row is appended. In a long chat the last twentieth is many screens: half of one is the limit.
    function follow(isMine: bool) {
        const isAtEnd = distanceToEnd <= Math.min(0.05 * (contentHeight - height), height / 2) || atYEnd || contentHeight < height
        if (isMine || gliding.running || isAtEnd && !dragging) gliding.restart()
    }

    onDragStarted: gliding.stop()

    // The end is known only once its rows are made, so it is looked for anew in each frame.
    FrameAnimation {
        id: gliding

        readonly property real duration: 0.2  // seconds

        onTriggered: {
            const from = list.contentY
            const remaining = duration - elapsedTime
            list.positionViewAtEnd()
            if (remaining <= 0 && currentFrame > 3) stop()
            else if (remaining > 0) list.contentY -= Math.min(list.height, list.contentY - from) * remaining / (remaining + frameTime)
        }
    }
}
