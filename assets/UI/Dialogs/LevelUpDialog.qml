import QtQuick
import UI.Widgets
import Zedoza.Game

LevelUpDialog {
    id: levelUp

    RewardReveal {
        dialog: levelUp
        heading: Loc.alize("level_up_header")
        subheading: Loc.alize("level_up_level", { level: levelUp.newLevel })
        chest: "Gold"

        TextButton { objectName: "collectButton"; text: Loc.alize("reveal_collect"); onClicked: levelUp.Close() }
    }
}
