import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

AdBreakLoadingScreen {
    id: adBreak

    objectName: "adBreak"
    showSeconds: 2

    Rectangle { anchors.fill: parent; color: Theme.night; opacity: 0.96 }
    ColumnLayout {
        anchors.centerIn: parent
        width: Theme.cardWidth
        spacing: Theme.gap

        LanternGlow {
            Layout.alignment: Qt.AlignCenter
            Layout.preferredWidth: 620
            Layout.preferredHeight: 620

            Picture { anchors.centerIn: parent; size: 300; art: "Icons/Video_Large" }
        }
        LabelFace { text: Loc.alize("ad_break_header"); lit: true; size: Theme.titleSize }
        LabelFace { text: Loc.alize("ad_break_body"); lit: true }
        LeaveButton { screen: adBreak }
    }
}
