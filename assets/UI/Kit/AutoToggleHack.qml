import QtQuick

// Switches something off for one frame, so that it starts afresh. Waits for a piece that needs it.
FrameAnimation {
    required property Item targetComponent

    function doToggle() {
        targetComponent.visible = false
        restart()
    }

    onTriggered: {
        stop()
        targetComponent.visible = true
    }
}
