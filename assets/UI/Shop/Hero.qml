import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import Zedoza.Game

// A dialog's large picture, with a word of praise at its foot.
Item {
    id: hero

    property alias asset: icon.asset
    property alias banner: ribbon.text
    property alias tone: spotlight.tone
    property real size: 440

    Layout.fillWidth: true
    implicitHeight: spotlight.height + (ribbon.visible ? ribbon.height / 2 : 0)

    Spotlight {
        id: spotlight
        width: parent.width
        height: hero.size + Theme.margin

        LanternGlow { anchors.centerIn: parent; size: parent.height }
        Icon { id: icon; anchors.centerIn: parent; size: hero.size }
    }
    Ribbon {
        id: ribbon
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        size: Theme.buttonSize
    }
}
