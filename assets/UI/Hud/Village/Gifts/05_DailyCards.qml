import QtQuick
import UI.Hud
import Zedoza.Game

DailyBonusHUDButton {
    id: bonus

    dailyBonusEtid: Template.DailyCards

    HudButton {
        objectName: "dailyCardsButton"
        art: "Hud/DailyBonus"
        caption: Loc.alize("hud_daily_cards")
        isCalling: bonus.isCalling
        eventButtonID: "daily_cards"
        onClicked: bonus.OnClicked()
    }
}
