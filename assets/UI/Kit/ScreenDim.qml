import QtQuick
import Zedoza.Game

// Dusk between a dialog and the screen behind it.
Rectangle {
    anchors.fill: parent
    color: Theme.dim
    Sight.covers: opacity > 0
}
