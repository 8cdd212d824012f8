import QtQuick
import UI.Kit
import Zedoza.Game

// The dusk behind whatever is on show.
Rectangle {
    id: spotlight

    property var tone: Theme.dusk

    radius: Theme.smallRadius
    border { width: Theme.line; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: spotlight.tone[1] }
        GradientStop { position: 1; color: spotlight.tone[2] }
    }
}
