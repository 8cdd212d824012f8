import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

AchievementsNotificationDialog {
    id: dialog

    notifAnimDuration: Theme.slow
    notifStayDuration: 1600

    MouseArea { objectName: "anywhere"; anchors.fill: parent; onClicked: dialog.Close() }
    WoodBar {
        id: banner

        property real share: dialog.isIn ? 1 : 0  // of its way in

        objectName: "achievementBanner"
        anchors.horizontalCenter: parent.horizontalCenter
        y: share * (SafeArea.top + height + 220) - height
        width: Theme.cardWidth
        height: 250
        grains: 0
        opacity: share

        Behavior on share { NumberAnimation { duration: dialog.notifAnimDuration; easing.type: Easing.OutCubic } }

        LanternGlow { x: -80; anchors.verticalCenter: parent.verticalCenter; size: 460 }
        RowLayout {
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
            spacing: Theme.gap

            Icon { visible: dialog.notifIcon; asset: dialog.notifIcon; size: 204 }
            ColumnLayout {
                spacing: Theme.line

                LineLabel { text: Loc.alize("achievements_reached"); lit: true; color: Theme.gain; horizontalAlignment: Text.AlignLeft }
                LineLabel { text: dialog.notifName; lit: true; size: Theme.headingSize; horizontalAlignment: Text.AlignLeft }
            }
        }
    }
}
