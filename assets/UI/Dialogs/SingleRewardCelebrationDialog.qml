import QtQuick
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

SingleRewardCelebrationDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("reward_celebration_header")

        RewardSplash { reward: dialog.rewardItem }
        LabelFace { visible: text; text: dialog.messageText }

        footer: TextButton { objectName: "collectButton"; text: Loc.alize("reward_collect"); onClicked: dialog.Close() }
    }
}
