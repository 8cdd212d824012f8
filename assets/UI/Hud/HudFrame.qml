import QtQuick
import UI.Kit
import Zedoza.Game

// Holds what keeps to the edges of the screen: in the safe area, as wide as a page, and never shrunk with the board.
Item {
    anchors.horizontalCenter: parent.horizontalCenter
    y: SafeArea.top
    width: Math.min(parent.width - 2 * Theme.margin, Theme.pageWidth)
    height: parent.height - SafeArea.top - SafeArea.bottom
}
