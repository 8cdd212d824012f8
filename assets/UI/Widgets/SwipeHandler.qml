import QtQuick
import UI.Kit

// Hears of a finger that swipes to the left or right, also over what scrolls up and down.
DragHandler {
    signal moved(real distance)  // to the right of where the finger went down

    target: null
    yAxis.enabled: false
    dragThreshold: Theme.fingerRoll
    // Qt forgets where that was if another finger has tapped meanwhile.
    onCentroidChanged: if (active && centroid.pressPosition.x) moved(centroid.position.x - centroid.pressPosition.x)
}
