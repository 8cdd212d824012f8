import QtQuick

// Leaves that fly up from the middle and tumble down: something went well.
Item {
    id: burst

    property int count: 24
    property real reach: 620

    property real time: 1  // 0 to 1

    function play() { flight.restart() }

    NumberAnimation on time {
        id: flight
        running: false
        from: 0
        to: 1
        duration: 4 * Theme.slow
    }
    Repeater {
        model: burst.time < 1 ? burst.count : 0

        Picture {
            required property int index

            // Spread evenly, yet without a pattern to see.
            readonly property real angle: index * 2.4
            readonly property real speed: 0.45 + index * 0.37 % 0.55

            x: (burst.width - width) / 2 + Math.cos(angle) * speed * burst.reach * (1 - (1 - burst.time) ** 3)
            y: (burst.height - height) / 2 + burst.reach * (Math.sin(angle) * speed * burst.time - 0.8 * burst.time + 1.3 * burst.time ** 2)
            width: 56
            height: width
            rotation: index * 50 + burst.time * 420 * (index % 2 ? 1 : -1)
            opacity: 2.5 * (1 - burst.time)
            art: "Icons/Leaf_" + index % 3
        }
    }
}
