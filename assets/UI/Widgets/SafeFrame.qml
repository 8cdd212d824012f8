import QtQuick
import UI.Kit
import Zedoza.Game

// Fills the screen but for the notch, the home bar and the banner.
Item {
    anchors { fill: parent; topMargin: SafeArea.top; bottomMargin: SafeArea.bottom }
}
