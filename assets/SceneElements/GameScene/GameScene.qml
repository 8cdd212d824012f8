import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

GameScene {
    id: scene

    waveBar: trail

    onWaveWon: waveNumber => cheer.show("Icons/Star", Loc.alize("wave_won", { wave: waveNumber }), true)
    onWaveLost: cheer.show("Icons/Heart", Loc.alize("wave_lost"), false)

    component Amount: AmountFace {
        property alias resourceEtid: resource.resourceEtid

        amount: resource.text

        ResourceText { id: resource }
    }

    // As wide as a phone: on a tablet the forest goes on to both sides.
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1242)
        height: parent.height

        Row {
            x: Theme.margin
            y: 70
            spacing: 40

            Amount { objectName: "coins"; art: "Icons/Coin"; resourceEtid: 49774 }
            Amount { art: "Icons/Gem"; resourceEtid: 49777 }
            Amount { art: "Icons/Hammer"; resourceEtid: 53035 }
        }
        IconButton {
            objectName: "settingsButton"
            anchors { right: parent.right; rightMargin: Theme.margin }
            y: 40
            art: "Icons/Settings"
            eventButtonID: "settings"
            onClicked: scene.OnSettingsClicked()
        }
        WaveTrail {
            id: trail
            anchors.horizontalCenter: parent.horizontalCenter
            y: 205
            width: parent.width - 2 * Theme.margin
            onReplayClicked: scene.OnReplayBoss()
        }
        WaveCheer {
            id: cheer
            anchors.horizontalCenter: parent.horizontalCenter
            y: 430
        }

        // Between the path and the merge board.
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
        TextButton {
            objectName: "hyperModeButton"
            x: Theme.margin
            y: 2452
            width: 210
            visible: scene.hyperModeText
            text: scene.hyperModeText
            tone: Theme.calm
            eventButtonID: "hyper_mode"
            onClicked: scene.OnHyperModeButtonClicked()
        }
    }
}
