import QtQuick

// Coloured light that creeps in from the four edges of the screen.
Item {
    id: glow

    property color color
    property real strength  // 0 to 1

    anchors.fill: parent
    visible: strength > 0

    component Side: Rectangle {
        id: side

        property color from: "transparent"
        property color to: "transparent"

        gradient: Gradient {
            orientation: side.width < side.height ? Gradient.Horizontal : Gradient.Vertical
            GradientStop { position: 0; color: side.from }
            GradientStop { position: 1; color: side.to }
        }
    }
    readonly property color light: Qt.rgba(color.r, color.g, color.b, strength)
    readonly property int reach: 110

    Side { width: glow.reach; height: glow.height; from: glow.light }
    Side { x: glow.width - width; width: glow.reach; height: glow.height; to: glow.light }
    Side { width: glow.width; height: glow.reach; from: glow.light }
    Side { y: glow.height - height; width: glow.width; height: glow.reach; to: glow.light }
}
