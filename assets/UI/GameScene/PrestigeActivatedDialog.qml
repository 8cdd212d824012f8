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

        Picture {  // the first stage's sky
            anchors.fill: parent
            art: "Board/Hollow"
            fit: PictureItem.Crop
            opacity: dialog.isDone ? 0.8 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.slow } }
        }
        LanternGlow { anchors.centerIn: parent; size: 2000 }
        SequentialAnimation on opacity {
            NumberAnimation { from: 0; to: 1; duration: Theme.slow }
            Wait { duration: 2 * Theme.slow }
            NumberAnimation { to: 0; duration: Theme.slow }
        }
    }
    LeafBurst { id: leaves; anchors.centerIn: parent; count: 44; reach: 1100 }
    Item {
        anchors.centerIn: parent

        NumberAnimation on scale { from: 0; to: 1; duration: 2 * Theme.slow; easing.type: Theme.arriving }

        Picture { id: picture; anchors.centerIn: parent; size: 620; art: dialog.isDone ? "Icons/Scroll_Large" : "Items/Lantern" }
        ValueLabel {
            id: amount
            anchors { horizontalCenter: parent.horizontalCenter; top: picture.bottom; topMargin: Theme.margin }
            text: dialog.isDone ? "+" + dialog.scrolls : Loc.alize("prestige_header")
            lit: true
            size: Theme.bannerSize
        }
        ValueLabel {
            anchors { horizontalCenter: parent.horizontalCenter; top: amount.bottom }
            visible: dialog.isDone
            text: Loc.alize(Loc.Resources, dialog.scrolls === 1 ? "e_scrolls" : "e_scrolls_plural")
            lit: true
            size: Theme.headingSize
        }
    }
}
