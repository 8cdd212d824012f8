import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

ScratchCardDialog {
    id: dialog

    readonly property bool isLocked: phase === ScratchCardDialog.Locked
    readonly property bool isRevealed: phase === ScratchCardDialog.Revealed

    gridContainer: prizes

    DialogCard {
        title: Loc.alize("scratch_card_header")
        closes: dialog.isLocked ? dialog : undefined

        LabelFace {
            text: Loc.alize(dialog.isLocked ? "scratch_card_locked" : dialog.isRevealed ? "scratch_card_won" : "scratch_card_rub")
        }
        Rectangle {
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 920
            implicitHeight: 920
            radius: Theme.radius
            color: Theme.well
            border { width: Theme.line; color: Theme.ink }

            Grid {
                id: prizes
                objectName: "prizeGrid"
                anchors.centerIn: parent
                visible: !dialog.isLocked
                columns: 3
                spacing: Theme.gap
            }
            ScratchSurface {
                readonly property real pixels: Window.window?.sceneScale ?? 1  // for a unit of the design

                objectName: "scratchSurface"
                anchors { fill: parent; margins: Theme.line }
                textureSize: Qt.size(width * pixels, height * pixels)
                foil: "Art/Promotions/Foil"
                enabled: !dialog.isLocked
                opacity: dialog.isRevealed ? 0 : 1
                onProgressed: erasedShare => dialog.OnScratchingProgress(erasedShare)

                Behavior on opacity { NumberAnimation { duration: Theme.normal } }
            }
        }
        // Keeps its room, so that the card stays under the finger.
        Item {
            Layout.fillWidth: true
            implicitHeight: Theme.finger + Theme.smallGap

            TextButton {
                objectName: "scratchButton"
                anchors.horizontalCenter: parent.horizontalCenter
                visible: dialog.isLocked
                art: "Icons/Video"
                text: Loc.alize("watch_video_button")
                tone: Theme.calm
                onClicked: dialog.OnScratchCardButtonClick()
            }
            Note { anchors.fill: parent; visible: !dialog.isLocked; text: Loc.alize("scratch_card_kept") }
        }
    }
}
