import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

XPromoDialog {
    id: dialog

    DialogCard {
        title: dialog.titleText
        closes: dialog

        Rectangle {
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 940
            implicitHeight: 590
            radius: Theme.line
            color: Theme.ink

            WebPicture { objectName: "splash"; anchors { fill: parent; margins: Theme.line } url: dialog.splash }
            RewardTile {
                objectName: "rewardBadge"
                anchors { right: parent.right; bottom: parent.bottom; margins: Theme.gap }
                visible: dialog.hasReward
                reward: dialog.reward
                size: 180
                rotation: 6
                highlighted: true
            }
        }
        Heading { visible: text; text: dialog.headerText1 }
        LabelFace { visible: text; text: dialog.headerText2 }
        RowLayout {
            objectName: "rewardLine"
            Layout.alignment: Qt.AlignCenter
            visible: dialog.hasReward
            spacing: Theme.smallGap

            ValueLabel { text: dialog.rewardPrefix }
            Icon { asset: dialog.reward.icon; size: 72 }
            ValueLabel { text: dialog.reward.amount }
            ValueLabel { text: dialog.rewardSuffix }
        }
        Note { visible: dialog.hasReward && text; text: dialog.rewardCTA }

        footer: TextButton {
            objectName: "okButton"
            text: dialog.buttonText || Loc.alize("xpromo_button")
            onClicked: dialog.OnOkClicked()
        }
    }
}
