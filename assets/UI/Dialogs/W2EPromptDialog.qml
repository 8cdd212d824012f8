import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

W2EPromptDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("w2e_prompt_title")
        closes: dialog

        CoinHUDLabel { reward: dialog.reward; Layout.alignment: Qt.AlignCenter }
        RewardSplash { reward: dialog.reward }
        LabelFace { text: Loc.alize("w2e_prompt_body") }

        footer: TextButton {
            objectName: "watchButton"
            art: "Icons/Video"
            text: Loc.alize("w2e_prompt_watch")
            tone: Theme.calm
            onClicked: dialog.OnWatchClicked()
        }
    }
}
