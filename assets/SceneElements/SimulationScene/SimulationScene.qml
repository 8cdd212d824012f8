import QtQuick
import UI.DevTools
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

SimulationScene {
    id: scene

    component Side: Row {
        property alias name: label.text
        property alias coins: purse.amount

        spacing: Theme.gap

        ValueLabel { id: label; anchors.verticalCenter: parent.verticalCenter; lit: true; size: Theme.buttonSize }
        AmountFace { id: purse; art: "Icons/Coin" }
    }

    Rectangle {
        anchors.fill: parent
        visible: !scene.isDuel
        color: Theme.night

        MouseArea { anchors.fill: parent }
        LoadingSpinner { anchors.centerIn: parent }
    }
    DesignFrame {
        visible: scene.isDuel

        IconButton {
            objectName: "leaveButton"
            x: Theme.margin
            y: 40
            art: "Icons/Back"
            tone: Theme.gold
            onClicked: scene.OnEscapePressed()
        }
        ValueLabel {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 50
            text: "Duel: " + scene.wave
            lit: true
            size: Theme.titleSize
        }
        Side { objectName: "bot"; x: Theme.margin; y: 420; name: "Bot"; coins: scene.botCoins }
        Side { objectName: "you"; x: Theme.margin; y: 1590; name: "You"; coins: scene.playerCoins }
        TextButton {
            objectName: "waveContinueButton"
            anchors { right: parent.right; rightMargin: Theme.margin }
            y: 1556
            visible: scene.isWaveContinueShown
            art: "Icons/Play"
            text: Loc.alize("next_wave")
            onClicked: scene.OnWaveContinueButtonClicked()
        }
    }
}
