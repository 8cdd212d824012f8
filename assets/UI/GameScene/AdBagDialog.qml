import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AdBagDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("ad_bag_header")
        closes: dialog

        Showpiece { asset: dialog.bagIcon; size: 400 }
        LabelFace { objectName: "messageText"; text: dialog.messageText; size: Theme.buttonSize }

        footer: TextButton {
            objectName: "openBagButton"
            art: "Icons/Video"
            text: Loc.alize("ad_bag_button")
            tone: Theme.calm
            onClicked: dialog.OnSelect()
        }
    }
}
