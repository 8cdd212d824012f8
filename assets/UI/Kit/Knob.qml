import QtQuick

// What a finger pushes along a slider or a switch.
Rectangle {
    implicitWidth: 96
    implicitHeight: 96
    radius: width / 2
    border { width: Theme.line; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: Theme.brass[0] }
        GradientStop { position: 1; color: Theme.brass[1] }
    }
}
