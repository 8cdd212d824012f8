import UI.Hud
import Zedoza.Game

LeaderboardHudButton {
    id: leaderboard

    featureEtid: Template.Leaderboard

    HudButton {
        objectName: "leaderboardButton"
        art: "Hud/Leaderboard"
        caption: Loc.alize("hud_leaderboard")
        eventButtonID: "leaderboard"
        onClicked: leaderboard.OnClicked()
    }
}
