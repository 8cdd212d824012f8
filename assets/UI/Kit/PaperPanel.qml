import QtQuick

// A sheet of paper to write on.
Rectangle {
    radius: Theme.smallRadius
    border { width: Theme.line; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: Theme.paper[0] }
        GradientStop { position: 1; color: Theme.paper[1] }
    }

    Rectangle {
        anchors { fill: parent; margins: Theme.smallGap + Theme.line }
        radius: Theme.smallRadius / 2
        color: "transparent"
        border { width: 3; color: Theme.paper[2] }
    }
}
