import QtQuick
import UI.Kit
import Zedoza.Game

// The dark shelf on which the banner stands. Unseen, it still keeps fingers from where the banner comes back.
MainAdBanner {
    id: banner

    Rectangle {
        objectName: "bannerShelf"
        visible: SafeArea.bannerHeight > 0
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: SafeArea.bottom
        color: banner.isVisible ? Theme.ink : "transparent"

        MouseArea { anchors.fill: parent }
    }
}
