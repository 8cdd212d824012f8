import QtQuick

// Shakes its item's head at a refused action: `transform: ShakeableUI { id: shake }`, then shake.beginShake().
Translate {
    id: shake

    property int duration: 400  // ms
    property real strength: 30
    property int vibrato: 4     // swings

    property real time: 1  // 0 to 1
    readonly property real swing: strength * (1 - time) * Math.sin(2 * Math.PI * vibrato * time)
    readonly property NumberAnimation run: NumberAnimation { target: shake; property: "time"; from: 0; to: 1; duration: shake.duration }

    function beginShake() { run.restart() }

    x: swing
    y: swing * Math.sin(17 * time) / 3
}
