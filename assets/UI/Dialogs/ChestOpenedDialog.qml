import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ChestOpenedDialogEC {
    id: opened

    RewardReveal {
        dialog: opened
        heading: Loc.alize("reveal_chest_header")
        chest: "Wooden"

        TextButton { objectName: "collectButton"; text: Loc.alize("reveal_collect"); onClicked: opened.Close() }
        TextButton {
            objectName: "watchAgainButton"
            visible: opened.offersWatchAgain
            art: "Icons/Video"
            tone: Theme.calm
            text: Loc.alize("reveal_watch_again")
            onClicked: opened.OnW2EClicked()
        }
    }
}
