import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AchievementsDialog {
    id: dialog

    PageFrame {
        title: Loc.alize("achievements_header")
        closes: dialog
        corner: IconButton { objectName: "helpButton"; art: "Hud/Hint"; onClicked: dialog.OnHelpClicked() }

        Heading { visible: timedGoals.count > 0; text: Loc.alize("achievements_timed") }
        Repeater {
            id: timedGoals
            objectName: "timedGoals"
            model: dialog.timedGoals

            AchievementRow { enabled: !dialog.isBusy; onClaimed: dialog.OnAchievementClaim(etid) }
        }
        Heading { visible: timedGoals.count > 0; text: Loc.alize("achievements_lasting") }
        Repeater {
            objectName: "achievements"
            model: dialog.achievements

            AchievementRow { enabled: !dialog.isBusy; onClaimed: dialog.OnAchievementClaim(etid) }
        }
    }
}
