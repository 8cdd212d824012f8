import QtQuick
import UI.Hud
import UI.Kit
import Zedoza.Game

// The HUD's button for the offer that ends first.
OfferPromo {
    id: promo

    HudButton {
        objectName: "offerButton"
        caption: promo.promoText
        countdown: !promo.expiresOn ? "" : clock.secondsLeft ? Format.Clock(clock.secondsLeft)
            : Loc.alize(Loc.IAPLocalizationSheet, "lto_expired")
        tone: Theme.gold
        eventButtonID: "offer"
        onClicked: promo.OnClick()

        Icon { anchors { fill: parent; margins: -Theme.line } asset: promo.icon }
    }
    CountdownClock { id: clock; endsAt: promo.expiresOn }
}
