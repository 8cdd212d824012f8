import QtQuick
import UI.Kit
import UI.Shop
import Zedoza.Game

RenewSubscriptionDialog {
    id: signup

    SignupCard {
        dialog: signup
        header: LabelFace { text: Loc.alize(Loc.IAPLocalizationSheet, "sub_ended") }
    }
}
