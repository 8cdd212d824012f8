import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

TeamEmblemSelectionDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("guild_emblem_header")
        closes: dialog

        ScrollingGridView {
            objectName: "emblems"
            Layout.maximumHeight: Math.ceil(count / cellsPerRow) * cellHeight
            model: dialog.options

            delegate: OptionCell {
                id: cell

                required property string modelData

                objectName: modelData + "Emblem"
                highlighted: modelData === dialog.currentSelection
                onClicked: dialog.OnOptionSelected(modelData)

                Emblem { name: cell.modelData; size: 230 }
            }
        }

        footer: TextButton {
            objectName: "okButton"
            text: Loc.alize(Loc.Embedded, "buttontext_ok")
            onClicked: dialog.OnOkClicked()
        }
    }
}
