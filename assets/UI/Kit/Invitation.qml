import QtQuick
import Zedoza.Game

// Swells and shrinks whatever the player could use next.
SequentialAnimation {
    id: invitation

    required property Item target
    property bool isOn

    running: isOn && target.Sight.isLively
    loops: Animation.Infinite
    alwaysRunToEnd: true

    NumberAnimation { target: invitation.target; property: "scale"; to: 1.06; duration: Theme.slow; easing.type: Theme.moving }
    NumberAnimation { target: invitation.target; property: "scale"; to: 1; duration: Theme.slow; easing.type: Theme.moving }
}
