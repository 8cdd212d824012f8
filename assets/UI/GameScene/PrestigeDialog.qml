import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

PrestigeDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("prestige_header")

        corner: IconButton { objectName: "closeButton"; art: "Icons/Close"; tone: Theme.danger; onClicked: dialog.Dismiss() }

        Note { text: Loc.alize(Loc.Embedded, "prestigedialog_subheadertext") }
        Showpiece { asset: "Art/Icons/Scroll" }
        LabelFace { text: Loc.alize(Loc.Embedded, "prestigedialog_bodytext") }
        LabelFace { text: dialog.bodyText2; color: Theme.inkSoft }

        footer: TextButton {
            objectName: "prestigeSelectButton"
            art: dialog.hasScrolls ? "Icons/Scroll" : ""
            text: dialog.buttonText
            tone: dialog.hasScrolls ? Theme.gold : Theme.calm
            onClicked: dialog.OnSelect()
        }
    }
}
