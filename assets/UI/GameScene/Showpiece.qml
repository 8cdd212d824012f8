import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// What a dialog is about, large in the lantern's light.
Item {
    property alias asset: icon.asset
    property alias size: icon.size

    z: -1  // its glow stays behind the words
    Layout.fillWidth: true
    implicitHeight: size + Theme.margin

    LanternGlow { anchors.centerIn: parent; size: 2 * icon.size }
    Icon {
        id: icon
        anchors.centerIn: parent
        size: 320
        isHero: true

        NumberAnimation on scale { from: 0.4; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
}
