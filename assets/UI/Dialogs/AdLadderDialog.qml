import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

AdLadderDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("ad_ladder_header")
        closes: dialog

        header: [
            Picture { art: "Icons/Video"; size: 180 },
            LabelFace { text: Loc.alize("ad_ladder_body") }
        ]

        Repeater {
            objectName: "ladderTiers"
            model: dialog.tiers

            Rung {
                id: tier

                required property int tierNum
                required property bool hasGranted
                required property bool isUnlocked
                required property bool isFree
                required property var rewards

                number: tierNum + 1
                isOpen: isUnlocked && !hasGranted
                isDone: hasGranted
                button: TextButton {
                    objectName: "claimButton"
                    enabled: !dialog.isBusy
                    art: tier.isFree ? "" : "Icons/Video"
                    text: Loc.alize(tier.isFree ? "free" : "watch_video_button")
                    tone: tier.isFree ? Theme.go : Theme.calm
                    onClicked: dialog.OnWatchAdClicked(tier.tierNum)
                }

                Repeater {
                    model: tier.rewards

                    RewardLine {
                        required property var modelData

                        item: modelData
                        size: tier.rewards.length > 1 ? 100 : 130
                    }
                }
            }
        }

        footer: RowLayout {
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.gap

            Picture { art: "Icons/Clock"; size: 72 }
            ValueLabel {
                objectName: "ladderTimer"
                text: Loc.alize(dialog.isRunning ? "ad_ladder_resets_in" : "ad_ladder_lasts", { time: dialog.timer })
            }
        }
    }
}
