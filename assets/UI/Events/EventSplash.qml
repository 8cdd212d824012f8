import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// What the pictures of all events share: the event's name in their corner.
EventSplashImage {
    id: splash

    property alias art: picture.art

    Picture { id: picture; anchors.fill: parent }
    AnimatedTextLabel {
        anchors { left: parent.left; bottom: parent.bottom; leftMargin: Theme.margin; bottomMargin: Theme.gap }
        text: splash.name
        lit: true
        size: Theme.titleSize
    }
}
