import QtQuick
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

SubscriberRewardsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("subscriber_rewards_title")

        Hero { asset: "Art/Shop/Club"; size: 300 }
        LabelFace { text: Loc.alize("subscriber_rewards_body") }
        RewardRow { objectName: "rewards"; rewards: dialog.rewards; tileSize: 250 }

        footer: TextButton { objectName: "collectButton"; text: Loc.alize("subscriber_rewards_collect"); onClicked: dialog.Close() }
    }
}
