import QtQuick

// Swells and shrinks whatever the player could use next.
SequentialAnimation {
    id: invitation

    required property Item target

    loops: Animation.Infinite
    alwaysRunToEnd: true

    NumberAnimation { target: invitation.target; property: "scale"; to: 1.06; duration: Theme.slow; easing.type: Theme.moving }
    NumberAnimation { target: invitation.target; property: "scale"; to: 1; duration: Theme.slow; easing.type: Theme.moving }
}
