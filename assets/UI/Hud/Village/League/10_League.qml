import UI.Hud
import Zedoza.Game

LeagueHudButton {
    id: league

    featureEtid: Template.Leagues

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
