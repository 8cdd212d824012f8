import UI.Hud
import Zedoza.Game

LeagueHudButton {
    id: league

    featureEtid: 85355

    HudButton {
        objectName: "leagueButton"
        art: "Hud/League"
        caption: league.position || Loc.alize("league_header")
        countdown: league.remainingTime
        isCalling: league.isCalling
        eventButtonID: "league"
        onClicked: league.OnLeaguesButtonClicked()
    }
}
