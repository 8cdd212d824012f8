import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

ActivateBossBoosterDialog {
    id: dialog

    DialogCard {
        title: dialog.waveText

        corner: IconButton { objectName: "closeButton"; art: "Icons/Close"; tone: Theme.danger; onClicked: dialog.OnCloseClicked() }

        Showpiece { asset: dialog.bossIcon; size: 440 }
        ProgressBar {
            Layout.fillWidth: false
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 600
            value: dialog.bossHealth
            tone: Theme.danger

            Picture { x: -size / 2; anchors.verticalCenter: parent.verticalCenter; art: "Icons/Heart" }
        }
        LabelFace { Layout.topMargin: Theme.smallGap; text: dialog.messageText }
        RowLayout {
            objectName: "bonusSection"
            visible: dialog.bonusTextAmount
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.margin

            ValueLabel { text: Loc.alize("boss_booster_bonus"); color: Theme.inkSoft }
            AmountFace { art: "Icons/Coin"; amount: dialog.bonusTextAmount }
        }

        footer: TextButton {
            objectName: "activateButton"
            enabled: !dialog.isBusy
            art: "Icons/Video"
            text: Loc.alize("boss_booster_button")
            tone: Theme.calm
            onClicked: dialog.OnActivateClicked()
        }
    }
}
