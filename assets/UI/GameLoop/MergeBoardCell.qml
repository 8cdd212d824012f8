import QtQuick
import UI.Kit

Item {
    z: -1  // one that comes late lies under the towers, too

    Picture {
        anchors.centerIn: parent
        width: Math.min(parent.width, parent.height) - 2
        height: width
        art: "Board/Cell"
    }
}
