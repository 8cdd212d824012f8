import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets

// One Reward, large, as it springs into the lantern's light.
Item {
    property alias reward: tile.reward

    Layout.fillWidth: true
    implicitHeight: 480
    z: -1  // light and leaves pass behind the words around it

    LanternGlow { anchors.centerIn: parent; size: 760 }
    LeafBurst {
        anchors.centerIn: parent
        Component.onCompleted: play()
    }
    RewardTile {
        id: tile
        objectName: "reward"
        anchors.centerIn: parent
        size: 480
        framed: false

        NumberAnimation on scale { from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
}
