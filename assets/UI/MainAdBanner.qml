import QtQuick
import UI.Kit
import Zedoza.Game

// The dark shelf on which the banner stands.
MainAdBanner {
    Rectangle {
        objectName: "bannerShelf"
        visible: SafeArea.bannerHeight > 0
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: SafeArea.bottom
        color: Theme.ink

        MouseArea { anchors.fill: parent }
    }
}
