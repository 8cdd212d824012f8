import QtQuick
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

SingleTimeGrantDialog {
    id: dialog

    DialogCard {
        id: card
        title: dialog.headerText

        RewardSplash { reward: dialog.reward }
        LabelFace { text: dialog.bodyText }

        footer: TextButton {
            objectName: "collectButton"
            text: Loc.alize("reward_collect")
            eventButtonID: "collect_reward"
            onClicked: dialog.Close()
        }
    }
    CoinHUDLabel { reward: dialog.reward; anchors { horizontalCenter: card.horizontalCenter; bottom: card.top; bottomMargin: Theme.margin } }
}
