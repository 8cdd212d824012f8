import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

PrestigeDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("prestige_header")

        corner: IconButton { objectName: "closeButton"; art: "Icons/Close"; tone: Theme.danger; onClicked: dialog.Dismiss() }

        Note { text: Loc.alize(Loc.Embedded, "prestigedialog_subheadertext") }
        Showpiece { asset: "Art/Icons/Scroll"; size: 240 }
        RichLabel { markup: Loc.alize(Loc.Embedded, "prestigedialog_bodytext") }
        LabelFace { text: dialog.bodyText2; color: Theme.inkSoft }
        RowLayout {
            visible: dialog.scrolls > 0
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.margin

            ValueLabel { text: Loc.alize("prestige_gain"); color: Theme.inkSoft }
            AmountFace { objectName: "scrollsOnOffer"; art: "Icons/Scroll"; amount: Format.Number(dialog.scrolls) }
        }

        footer: TextButton {
            objectName: "prestigeSelectButton"
            text: dialog.buttonText
            tone: dialog.scrolls > 0 ? Theme.gold : Theme.wood
            onClicked: dialog.OnSelect()
        }
    }
}
