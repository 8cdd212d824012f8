import QtQuick

// A plank: behind the bars of the screen, under the merge board, as a title's plate.
Rectangle {
    id: plank

    property int grains: Math.floor(height / 60)

    radius: Theme.radius
    border { width: Theme.line; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: Theme.wood[0] }
        GradientStop { position: 0.12; color: Theme.wood[1] }
        GradientStop { position: 1; color: Qt.darker(Theme.wood[1], 1.3) }
    }

    Rectangle {
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.line + 3; leftMargin: plank.radius; rightMargin: plank.radius }
        height: 5
        radius: 2
        color: Theme.lantern
        opacity: 0.55
    }
    Repeater {
        model: plank.grains

        Rectangle {
            required property int index

            x: plank.width * (0.06 + index * 0.37 % 0.3)
            y: plank.height * (index + 1) / (plank.grains + 1)
            width: plank.width * (0.4 + index * 0.23 % 0.2)
            height: 4
            radius: 2
            color: Theme.wood[2]
            opacity: 0.45
        }
    }
}
