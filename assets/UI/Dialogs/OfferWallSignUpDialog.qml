import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

OfferWallSignUpDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("offerwall_title")
        closes: dialog

        Picture { art: "GiftCards/Any_Large"; size: 340 }
        LabelFace { text: Loc.alize("offerwall_body") }
        RewardTile { reward: dialog.reward }
        LabelFace { objectName: "rewardLabel"; text: dialog.rewardLabel; color: Theme.go[2] }

        footer: TextButton {
            objectName: "signUpButton"
            enabled: !dialog.isBusy
            text: Loc.alize("offerwall_sign_up")
            onClicked: dialog.OnSignUpClicked()
        }
    }
}
