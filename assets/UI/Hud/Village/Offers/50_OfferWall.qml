import QtQuick
import UI.Hud
import Zedoza.Game

OfferWallLobbyPill {
    id: pill

    featureEtid: 164936

    HudButton {
        objectName: "offerWallButton"
        art: "GiftCards/Any"
        caption: Loc.alize("hud_offer_wall")
        eventButtonID: "offer_wall"
        onClicked: pill.OnClicked()
    }
}
