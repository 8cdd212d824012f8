import QtQuick
import UI.Kit
import Zedoza.Game

// Night falls over the old battle, and a lantern lights the new one.
PrestigeActivatedDialog {
    id: dialog

    onIsDoneChanged: if (isDone) leaves.play()

    Rectangle {
        anchors.fill: parent
        color: Theme.night

        SequentialAnimation on opacity {
            NumberAnimation { from: 0; to: 1; duration: Theme.slow }
            Wait { duration: 2 * Theme.slow }
            NumberAnimation { to: 0; duration: Theme.slow }
        }
    }
    Item {
        anchors.centerIn: parent

        NumberAnimation on scale { from: 0; to: 1; duration: 2 * Theme.slow; easing.type: Theme.arriving }

        LanternGlow { anchors.centerIn: parent; size: 2000 }
        Picture { id: picture; anchors.centerIn: parent; size: 620; art: dialog.isDone ? "Icons/Scroll" : "Items/Lantern" }
        ValueLabel {
            anchors { horizontalCenter: parent.horizontalCenter; top: picture.bottom; topMargin: Theme.margin }
            text: dialog.isDone ? "+" + dialog.scrolls : Loc.alize("prestige_header")
            lit: true
            size: Theme.bannerSize
        }
    }
    LeafBurst { id: leaves; anchors.centerIn: parent; count: 44; reach: 1100 }
}
