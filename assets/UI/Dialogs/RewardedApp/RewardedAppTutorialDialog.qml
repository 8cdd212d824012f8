import QtQuick
import UI.Kit
import UI.RewardedPlay
import UI.Widgets
import Zedoza.Game

RewardedAppTutorialDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("rewarded_title")

        Heading { text: Loc.alize("rewarded_intro_heading") }
        Earnings { amount: dialog.usdValue }
        LabelFace { text: Loc.alize("rewarded_intro_body") }

        footer: TextButton { objectName: "continueButton"; text: Loc.alize("rewarded_intro_button"); onClicked: dialog.Close() }
    }
}
