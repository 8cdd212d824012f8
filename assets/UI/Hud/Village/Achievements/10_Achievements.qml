import QtQuick
import UI.Hud
import Zedoza.Game

AchievementsHUDButton {
    id: achievements

    HudButton {
        objectName: "achievementsButton"
        art: "Hud/Achievements"
        caption: Loc.alize("hud_achievements")
        badge: achievements.badge
        eventButtonID: "achievements"
        onClicked: achievements.OnButtonClicked()
    }
}
