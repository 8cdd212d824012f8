import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

WaveFailedDialog {
    id: dialog

    readonly property bool hasOffer: offersCoinBooster || offersTowerBooster

    DialogCard {
        title: Loc.alize("booster_wave_lost_header")
        closes: dialog

        Showpiece { asset: !dialog.hasOffer ? "Art/Icons/Heart" : dialog.offersCoinBooster ? "Art/Hud/BoosterCoins" : "Art/Hud/BoosterTowers" }
        LabelFace { text: Loc.alize(!dialog.hasOffer ? "wave_lost" : dialog.offersCoinBooster ? "booster_coins_body" : "booster_towers_body") }

        footer: TextButton {
            objectName: "activateButton"
            visible: dialog.hasOffer
            enabled: !dialog.isBusy
            art: "Icons/Video"
            text: dialog.activateText
            tone: Theme.calm
            onClicked: dialog.OnActivateClicked()
        }
    }
}
