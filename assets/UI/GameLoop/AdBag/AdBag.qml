import QtQuick
import UI.Kit
import Zedoza.Game

// Dropped on the path, and wriggling to be tapped.
Item {
    property alias art: bag.art

    objectName: "adBag"
    z: 1.5  // above the swarm
    width: 150
    height: 150

    LanternGlow {
        anchors.centerIn: parent
        width: 280
        height: width
    }
    Picture {
        id: bag
        anchors.fill: parent
        transformOrigin: Item.Bottom

        NumberAnimation on scale { from: 0; to: 1; duration: Theme.slow; easing.type: Easing.OutBounce }
        SequentialAnimation on rotation {
            running: bag.Sight.isClear
            loops: Animation.Infinite
            NumberAnimation { to: 7; duration: Theme.slow; easing.type: Theme.moving }
            NumberAnimation { to: -7; duration: Theme.slow; easing.type: Theme.moving }
        }
    }
}
