import QtQuick
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

LTOPromptDialog {
    id: offer

    OfferCard {
        dialog: offer

        corner: IconButton {
            objectName: "closeButton"
            art: "Icons/Close"
            tone: Theme.danger
            opacity: 0
            onClicked: offer.OnEscapePressed()

            SequentialAnimation on opacity {
                Wait { duration: 1500 }
                NumberAnimation { to: 1; duration: 350 }
            }
        }

        Countdown {
            objectName: "timeRemaining"
            endsAt: offer.expiresOn
            digital: true
            size: Theme.buttonSize
            endedText: Loc.alize(Loc.IAPLocalizationSheet, "lto_expired")
        }
    }
}
