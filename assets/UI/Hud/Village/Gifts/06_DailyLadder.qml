import QtQuick
import UI.Hud
import Zedoza.Game

DailyBonusHUDButton {
    id: bonus

    dailyBonusEtid: Template.DailyLadder

    HudButton {
        objectName: "dailyLadderButton"
        art: "Hud/Gift"
        caption: Loc.alize("hud_daily_ladder")
        isCalling: bonus.isCalling
        eventButtonID: "daily_ladder"
        onClicked: bonus.OnClicked()
    }
}
