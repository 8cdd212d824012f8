import QtQuick
import UI.Kit
import Zedoza.Game

TowerPlacement {
    id: placement

    z: -1  // one that comes late lies under the towers, too
    width: 190
    height: 190

    Picture {
        anchors.fill: parent
        art: "Board/Placement"
    }
    Picture {
        id: ring
        anchors.centerIn: parent
        visible: placement.isInviting
        width: 212
        height: width
        art: "Board/Selection"

        Invitation { target: ring; isOn: placement.isInviting }
    }
}
