import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets

// One Reward, large, as it springs into the lantern's light.
Item {
    property alias reward: tile.reward

    Layout.fillWidth: true
    implicitHeight: 480

    LanternGlow { anchors.centerIn: parent; size: 760 }
    RewardTile {
        id: tile
        objectName: "reward"
        anchors.centerIn: parent
        size: 480
        framed: false

        NumberAnimation on scale { from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
    LeafBurst {
        anchors.centerIn: parent
        Component.onCompleted: play()
    }
}
