import QtQuick
import UI.Kit

Item {
    Picture {
        anchors.centerIn: parent
        width: 198
        height: width
        art: "Board/Cell"
    }
}
