import QtQuick
import UI.Social
import UI.Widgets
import Zedoza.Game

SetCustomProfilePictureDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("profile_picture_header")
        closes: dialog

        Avatar { portrait: dialog.profile.portrait; size: 340 }

        footer: TextButton {
            objectName: "chooseButton"
            art: "Icons/Camera"
            text: Loc.alize("profile_picture_upload")
            onClicked: dialog.OnChooseClicked()
        }
    }
}
