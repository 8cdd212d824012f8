import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

UnassignedPowerUpDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("unassigned_power_up_header")

        Picture { art: "Hud/EmptySlot"; size: 260 }
        LabelFace { text: Loc.alize("unassigned_power_up_body") }

        footer: TextButton { objectName: "okButton"; text: Loc.alize(Loc.Embedded, "buttontext_ok"); onClicked: dialog.Close() }
    }
}
