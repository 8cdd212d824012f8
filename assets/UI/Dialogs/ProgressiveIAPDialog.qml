import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

ProgressiveIAPDialog {
    id: dialog

    // After a claim: the rewards rise, the claimed tier shrinks, the others move up. Each runs from 0 to 1.
    property real rise: 0
    property real shrink: 0
    property real shift: 0

    ParallelAnimation {
        running: dialog.isCelebrating
        onStopped: if (!dialog.isCelebrating) dialog.rise = dialog.shrink = dialog.shift = 0

        NumberAnimation { target: dialog; property: "rise"; from: 0; to: 1; duration: 1300; easing.type: Theme.leaving }
        SequentialAnimation {
            Wait { duration: 700 }
            NumberAnimation { target: dialog; property: "shrink"; to: 1; duration: 400; easing.type: Easing.OutCirc }
            NumberAnimation { target: dialog; property: "shift"; to: 1; duration: 500; easing.type: Easing.OutCubic }
            Wait { duration: 10000 }  // until the dialog has the next tiers
        }
    }
    DialogCard {
        title: Loc.alize("progressive_iap_header")
        closes: dialog

        Hero { asset: "Art/Shop/Trail"; size: 280 }
        LabelFace { text: Loc.alize("progressive_iap_body") }
        Item {
            id: ladder

            readonly property real pitch: 260 + Theme.gap

            Layout.fillWidth: true
            implicitHeight: 3 * pitch - Theme.gap

            Repeater {
                objectName: "tiers"
                model: dialog.tiers

                Item {
                    id: step

                    required property int index
                    required property var rewards
                    required property string box
                    required property var price

                    y: Math.max(0, Math.min(2, index - dialog.shift)) * ladder.pitch
                    z: -index
                    width: ladder.width
                    height: ladder.pitch - Theme.gap

                    Tier {
                        anchors.fill: parent
                        visible: scale > 0
                        scale: step.index === 0 ? 1 - dialog.shrink : step.index === 3 ? dialog.shift : 1
                        rewards: step.rewards
                        box: step.box
                        price: step.price
                        isNext: step.index === Math.round(dialog.shift)
                        isClaimed: step.index === 0 && dialog.isCelebrating
                        onClaimWanted: dialog.OnButtonClicked()
                    }
                    RewardRow {
                        y: -200 * dialog.rise
                        width: parent.width
                        rewards: step.index === 0 && dialog.isCelebrating ? step.rewards : []
                        opacity: Math.min(1, 3 * (1 - dialog.rise))
                        framed: false
                    }
                }
            }
        }
        Countdown { objectName: "timeLeft"; endsAt: dialog.endsAt; key: "progressive_iap_time_left" }
        TextButton { visible: dialog.isDeveloperBuild; text: "Test"; tone: Theme.calm; onClicked: dialog.OnTestClicked() }
    }
}
