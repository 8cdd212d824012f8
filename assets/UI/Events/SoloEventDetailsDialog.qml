import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

SoloEventDetailsDialog {
    id: dialog

    splashImageContainer: head.splashContainer

    DialogCard {
        title: dialog.header
        closes: dialog

        EventHead { id: head; of: dialog }
        ListRow {
            visible: dialog.progressText
            tappable: false
            highlighted: dialog.isClaimed

            Icon { asset: dialog.scoreIcon; size: 130 }
            ProgressBar { objectName: "progress"; implicitHeight: 76; value: dialog.progress; text: dialog.progressText }
            Item {
                implicitWidth: 150
                implicitHeight: 150

                Icon { anchors.fill: parent; asset: dialog.rewardIcon }
                Picture { objectName: "claimedMark"; anchors { right: parent.right; bottom: parent.bottom; margins: -Theme.smallGap } visible: dialog.isClaimed; art: "Icons/Check" }
            }
            ValueLabel { visible: text; text: dialog.rewardAmount }
        }
    }
}
