import QtQuick
import UI.Kit
import Zedoza.Game

// The way out of a loading screen, once the wait has lasted.
TextButton {
    required property LoadingScreen screen

    objectName: "leaveButton"
    opacity: screen.canLeave ? 1 : 0
    visible: opacity > 0
    text: Loc.alize("loading_leave")
    tone: Theme.calm
    onClicked: screen.Leave()

    Behavior on opacity { NumberAnimation { duration: Theme.normal } }
}
