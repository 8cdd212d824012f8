import QtQuick

// A pause in an animation that follows the game's frames, as PauseAnimation doesn't.
NumberAnimation {
    id: wait

    property real passed

    target: wait
    property: "passed"
    from: 0
    to: 1
}
