import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AchievementsTutorialDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("achievements_tutorial_header")
        closes: dialog

        Repeater {
            model: ["Achievements/Neighbour", "Achievements/Flame", "Icons/Gem"]

            ListRow {
                id: step

                required property int index
                required property string modelData

                tappable: false

                Picture { art: step.modelData; size: 170 }
                LabelFace { text: Loc.alize("achievements_tutorial_" + (step.index + 1)); horizontalAlignment: Text.AlignLeft }
            }
        }

        footer: TextButton { objectName: "okButton"; text: Loc.alize("achievements_tutorial_button"); onClicked: dialog.Close() }
    }
}
