import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

RewardedProgressiveLtvNotificationDialog {
    id: dialog

    readonly property int stayDuration: 1400  // ms
    property real arrived: 0
    property real grown: 0

    WoodBar {
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.max(SafeArea.top, 1.5 * Theme.gap) + dialog.arrived * 2 * Theme.finger  // right under the wave bar
        width: Theme.cardWidth
        height: 220
        grains: 0
        opacity: dialog.arrived

        RowLayout {
            anchors { fill: parent; margins: Theme.margin }
            spacing: Theme.gap

            Picture { art: "Hud/Wallet"; size: 120 }
            ProgressBar { value: dialog.fillBefore + dialog.grown * (dialog.fillNow - dialog.fillBefore); tone: Theme.go }
            ValueLabel { objectName: "amount"; text: dialog.finalRewardText; lit: true; size: Theme.headingSize; color: Theme.gain }
        }
    }
    SequentialAnimation {
        running: true
        onFinished: dialog.Close()

        NumberAnimation { target: dialog; property: "arrived"; to: 1; duration: Theme.normal; easing.type: Easing.OutCubic }
        NumberAnimation { target: dialog; property: "grown"; to: 1; duration: dialog.stayDuration / 2; easing.type: Easing.InSine }
        Wait { duration: dialog.stayDuration / 2 }
        NumberAnimation { target: dialog; property: "arrived"; to: 0; duration: Theme.normal; easing.type: Easing.OutCubic }
    }
}
