import QtQuick
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Everything keeps to the strips that no stage's path crosses: two rows at the top and one below them, one between the
// path and the merge board, one at the foot. UI/Hud/README.md says how a feature adds its button.
GameScene {
    id: scene

    waveBar: trail

    onWaveWon: waveNumber => cheer.show("Icons/Star", Loc.alize("wave_won", { wave: waveNumber }), true)
    onWaveLost: cheer.show("Icons/Heart", Loc.alize("wave_lost"), false)

    DesignFrame {
        id: frame

        // Held by the safe area's upper edge.
        Item {
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin; topMargin: -frame.slack }

            Purse { y: 70 }
            HudPlace {
                anchors { right: settingsButton.left; rightMargin: Theme.smallGap }
                y: 36
                folder: "UI/Hud/Battle/Corner"
            }
            IconButton {
                id: settingsButton
                objectName: "settingsButton"
                anchors.right: parent.right
                y: 40
                art: "Icons/Settings"
                eventButtonID: "settings"
                onClicked: scene.OnSettingsClicked()
            }
            WaveTrail {
                id: trail
                y: 205
                width: parent.width
                onReplayClicked: scene.OnReplayBoss()
            }
            HudPlace {
                anchors.right: parent.right
                y: 364
                folder: "UI/Hud/Battle/Offers"
                capacity: 3
            }
            WaveCheer {
                id: cheer
                anchors.horizontalCenter: parent.horizontalCenter
                y: 440
            }
        }

        // Held by the board.
        Item {
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }

            TextButton {
                id: waveContinueButton
                objectName: "waveContinueButton"
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1556
                visible: scene.isWaveContinueShown
                art: "Icons/Play"
                text: Loc.alize(scene.isRetry ? "try_again" : "next_wave")
                eventButtonID: "wave_continue"
                onClicked: scene.OnWaveContinueButtonClicked()

                Invitation { target: waveContinueButton; running: scene.isWaveContinueShown }
            }
            HudButton {
                objectName: "hyperModeButton"
                anchors.right: parent.right
                y: 1544
                visible: scene.hyperModeText
                art: "Icons/Speed"
                caption: scene.hyperModeText
                eventButtonID: "hyper_mode"
                onClicked: scene.OnHyperModeButtonClicked()
            }
            HudPlace {
                y: 2440
                folder: "UI/Hud/Battle/Places"
                capacity: 2
            }
        }
    }
}
