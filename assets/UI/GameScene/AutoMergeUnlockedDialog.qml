import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

AutoMergeUnlockedDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("booster_auto_merge_header")

        Showpiece { asset: "Art/Hud/BoosterAutoMerge" }
        LabelFace { text: Loc.alize("auto_merge_unlocked_body") }

        footer: TextButton { objectName: "continueButton"; text: Loc.alize(Loc.Embedded, "buttontext_ok"); onClicked: dialog.Close() }
    }
    LeafBurst { z: -1; anchors.centerIn: parent; reach: 1000; Component.onCompleted: play() }
}
