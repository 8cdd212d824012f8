import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

DecorationCompletedDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("decoration_completed_header")

        Picture { art: "Village/Decoration_Lit"; size: 440 }
        LabelFace { text: Loc.alize("decoration_completed_body") }
        RewardRow { objectName: "rewards"; rewards: dialog.rewards }

        footer: TextButton { objectName: "collectButton"; text: Loc.alize("reveal_collect"); onClicked: dialog.Close() }
    }
    LeafBurst { z: -1; anchors.centerIn: parent; reach: 1000; Component.onCompleted: play() }
}
