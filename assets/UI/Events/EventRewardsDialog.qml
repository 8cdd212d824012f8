import QtQuick
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

EventRewardsDialog {
    id: dialog

    // Made only when there is something to show, so that it springs up before the player's eyes.
    Loader {
        active: dialog.isLoaded

        sourceComponent: DialogCard {
            parent: dialog
            title: Loc.alize("event_rewards_header")

            LabelFace { objectName: "body"; text: dialog.body }
            RewardSplash { visible: dialog.hasReward; reward: dialog.reward }

            footer: TextButton { objectName: "collectButton"; text: dialog.buttonText; onClicked: dialog.Close() }
        }
    }
    CoinHUDLabel { anchors.horizontalCenter: parent.horizontalCenter; y: SafeArea.top + Theme.margin }
}
