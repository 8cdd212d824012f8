import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AchievementsNewFeatureDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("achievements_header")

        Picture { art: "Village/Achievements_Lit"; size: 520 }
        LabelFace { text: Loc.alize("achievements_new_feature_body") }

        footer: TextButton { objectName: "okButton"; text: Loc.alize("achievements_new_feature_button"); onClicked: dialog.Close() }
    }
}
