import QtQuick
import UI.Hud
import Zedoza.Game

OfferWallLobbyPill {
    id: pill

    featureEtid: Template.OfferWall

    HudButton {
        objectName: "offerWallButton"
        art: "GiftCards/Any"
        caption: Loc.alize("hud_offer_wall")
        eventButtonID: "offer_wall"
        onClicked: pill.OnClicked()
    }
}
