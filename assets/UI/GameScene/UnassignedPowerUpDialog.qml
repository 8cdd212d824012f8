import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

UnassignedPowerUpDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("unassigned_power_up_header")

        Rectangle {  // the shade that it has on the field
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 300
            implicitHeight: 300
            radius: width / 2
            color: Theme.well

            EmptySlot { anchors.centerIn: parent; scale: 1.8; text: Loc.alize("power_up_unassigned") }
        }
        LabelFace { text: Loc.alize("unassigned_power_up_body") }

        footer: TextButton { objectName: "okButton"; text: Loc.alize(Loc.Embedded, "buttontext_ok"); onClicked: dialog.Close() }
    }
}
