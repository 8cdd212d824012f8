import QtQuick
import Zedoza.Game

// The design's 1242 x 2688 in the middle of the safe area, shrunk where that is lower: it lies exactly on the board.
Item {
    readonly property real safeHeight: parent.height - SafeArea.top - SafeArea.bottom
    // On a screen higher than the design, the safe area goes on by this much above the frame and below it.
    readonly property real slack: Math.max(0, safeHeight - height) / 2

    x: (parent.width - width) / 2
    y: SafeArea.top + (safeHeight - height) / 2
    width: 1242
    height: 2688
    scale: safeHeight > 0 ? Math.min(1, safeHeight / height) : 1
}
