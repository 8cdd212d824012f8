import QtQuick
import UI.Kit
import Zedoza.Game

// A panel's page: it rises from the foot of the screen, and exists only while some of it shows.
Loader {
    required property BattlePanel panel

    property real shown: panel.isOpen ? 1 : 0

    y: (1 - shown) * height
    width: panel.width
    height: panel.height
    active: panel.isOpen || shown > 0

    Behavior on shown { NumberAnimation { duration: Theme.normal; easing.type: Theme.moving } }
}
