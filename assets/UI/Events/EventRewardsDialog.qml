import QtQuick
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

EventRewardsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("event_rewards_header")

        LabelFace { objectName: "body"; text: dialog.body }
        RewardSplash { visible: dialog.hasReward; reward: dialog.reward }

        footer: TextButton { objectName: "collectButton"; text: dialog.buttonText; onClicked: dialog.Close() }
    }
    CoinHUDLabel { reward: dialog.reward; anchors.horizontalCenter: parent.horizontalCenter; y: SafeArea.top + Theme.margin }
}
