import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.RewardedPlay
import UI.Widgets
import Zedoza.Game

RewardedAppOfferCelebrateDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("rewarded_earned_title")

        Earnings { amount: dialog.offerValueUsd; isCelebrated: true }
        LabelFace { text: Loc.alize("rewarded_earned_body", { offer: dialog.offerTitle }) }
        ColumnLayout {
            spacing: Theme.smallGap

            Repeater { objectName: "nextOffers"; model: dialog.offers; OfferCell {} }
        }

        footer: TextButton { objectName: "continueButton"; text: Loc.alize("rewarded_continue"); onClicked: dialog.Close() }
    }
}
