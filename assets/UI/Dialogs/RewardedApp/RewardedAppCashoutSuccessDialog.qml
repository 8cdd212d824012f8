import QtQuick
import UI.Kit
import UI.RewardedPlay
import UI.Widgets
import Zedoza.Game

RewardedAppCashoutSuccessDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("cashout_success_title")

        Earnings { art: "GiftCards/Any_Large"; amount: dialog.usdText; isCelebrated: true }
        LabelFace { text: Loc.alize("cashout_success_body") }
        Note { objectName: "approval"; visible: dialog.requiresApproval; text: Loc.alize("cashout_needs_approval") }

        footer: TextButton { objectName: "continueButton"; text: Loc.alize("rewarded_continue"); onClicked: dialog.Close() }
    }
}
