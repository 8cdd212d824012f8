import QtQuick
import UI.Kit
import UI.RewardedPlay
import UI.Widgets
import Zedoza.Game

RewardedProgressiveLtvRewardDialog {
    id: dialog

    readonly property bool showsNext: isClaimed && nextRewardText

    walletWidget: wallet

    DialogCard {
        title: Loc.alize("rewarded_earned_title")

        Heading { text: Loc.alize(dialog.showsNext ? "rewarded_bar_heading" : "rewarded_bar_full") }
        Earnings { art: "GiftCards/Any_Large"; amount: dialog.showsNext ? dialog.nextRewardText : dialog.currentRewardText; isCelebrated: true }
        Wallet { id: wallet }

        footer: TextButton {
            objectName: "claimButton"
            text: Loc.alize(dialog.isClaimed ? "rewarded_continue" : "reward_collect")
            onClicked: dialog.isClaimed ? dialog.Close() : dialog.OnClaimClicked()
        }
    }
}
