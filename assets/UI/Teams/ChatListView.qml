import QtQuick
import UI.Widgets

// A list that grows from the foot of its page, and takes along a reader who is at its end.
ScrollingListView {
    id: list

    readonly property real distanceToEnd: originY + contentHeight - height - contentY
    property real glideLeft: 0  // of the way to the end
    property real lastGlideLeft: 0

    onHeightChanged: fillTop()
    onContentHeightChanged: fillTop()
    onTopMarginChanged: if (topMargin > 0) positionViewAtEnd()

    // No binding: moving the view may make rows, which changes the content's height again meanwhile.
    function fillTop() { topMargin = Math.max(0, height - contentHeight) }

    // Called before a row is appended. In a long chat the last twentieth is many screens: half of one is the limit.
    function follow(isMine: bool) {
        const isAtEnd = distanceToEnd <= Math.min(0.05 * (contentHeight - height), height / 2) || atYEnd || contentHeight < height
        if (isMine || gliding.running || isAtEnd && !dragging) gliding.restart()
    }

    onDragStarted: gliding.stop()

    // The end is known only once its rows are made, so it is looked for anew at each step.
    onGlideLeftChanged: {
        const from = contentY
        positionViewAtEnd()
        contentY -= Math.min(height, contentY - from) * Math.min(1, glideLeft / lastGlideLeft || 0)
        lastGlideLeft = glideLeft
    }

    NumberAnimation on glideLeft { id: gliding; running: false; from: 1; to: 0; duration: 200 }
}
