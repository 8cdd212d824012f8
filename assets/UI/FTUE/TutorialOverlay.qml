import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

TutorialOverlay {
    id: overlay

    DesignFrame {
        id: frame

        Item {
            id: note

            // At the top it keeps clear of a dialog's card, which no notch shrinks.
            // A tower that is dragged comes through the middle.
            readonly property real wantedY: overlay.layoutName !== "TopCenter" ? (overlay.gestureName === "Drag" ? 420 : 1180)
                                            : frame.height / 2 - height - (frame.height / 2 - 330 - height) / frame.scale
            readonly property real handY: (overlay.gesturePosition.y - frame.y - frame.height / 2) / frame.scale + frame.height / 2
            readonly property bool isInTheWay: overlay.gestureName === "Tap" && overlay.hasGesturePosition
                                               && handY > wantedY - 320 && handY < wantedY + height + 260

            anchors.horizontalCenter: parent.horizontalCenter
            y: isInTheWay ? handY + 380 : wantedY
            width: Theme.cardWidth
            height: Math.max(220, column.implicitHeight + 2 * Theme.margin)
            visible: overlay.markup && overlay.layoutName.endsWith("Center")

            NumberAnimation on scale { running: note.visible; from: 0.7; to: 1; duration: Theme.normal; easing.type: Theme.arriving }

            Rectangle { anchors { fill: parent; topMargin: 16; bottomMargin: -16 } radius: Theme.radius; color: Theme.shade }
            PaperPanel { anchors.fill: parent; radius: Theme.radius }
            Picture { x: -10; y: -70; size: 230; rotation: -8; art: "Items/Lantern" }
            ColumnLayout {
                id: column
                anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; leftMargin: 206; rightMargin: 54 }
                spacing: 1.5 * Theme.gap

                RichLabel { objectName: "tutorialText"; markup: overlay.markup; size: Theme.buttonSize }
                TextButton {
                    objectName: "tutorialContinueButton"
                    visible: overlay.showsContinueButton
                    text: Loc.alize(Loc.FTUE, "ftue_continue")
                    eventButtonID: "tutorial_continue"
                }
            }
        }
    }
    TutorialGesture {
        objectName: "tutorialHand"
        x: overlay.gesturePosition.x
        y: overlay.gesturePosition.y
        visible: overlay.hasGesturePosition && (isTapping || overlay.gestureName === "Drag")
        isTapping: overlay.gestureName === "Tap"
        // It comes from wherever there is room for it.
        rotation: y > overlay.height - 420 ? (x > overlay.width - 400 ? 125 : -125) : x > overlay.width - 320 ? 25 : -25
    }
}
