import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

DecorationCompletedDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("decoration_completed_header")

        Rectangle {
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 640
            implicitHeight: 640 * 1500 / 1242
            border { width: Theme.line; color: Theme.ink }

            Icon { anchors { fill: parent; margins: Theme.line } asset: dialog.completedImage }
        }
        LabelFace { text: Loc.alize("decoration_completed_body") }
        RewardRow { objectName: "rewards"; rewards: dialog.rewards }

        footer: TextButton { objectName: "collectButton"; text: Loc.alize("reveal_collect"); onClicked: dialog.Close() }
    }
    LeafBurst { z: -1; anchors.centerIn: parent; reach: 1000; Component.onCompleted: play() }
}
