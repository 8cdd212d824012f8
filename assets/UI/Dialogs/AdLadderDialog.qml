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

        header: LabelFace { text: Loc.alize("ad_ladder_body") }

        Repeater {
            objectName: "ladderTiers"
            model: dialog.tiers

            ListRow {
                id: tier

                required property int tierNum
                required property bool hasGranted
                required property bool isUnlocked
                required property bool isFree
                required property var rewards
                readonly property bool isOpen: isUnlocked && !hasGranted

                tappable: false
                highlighted: isOpen

                WoodBar {
                    implicitWidth: 104
                    implicitHeight: 104
                    radius: width / 2
                    grains: 0

                    ValueLabel { anchors.centerIn: parent; text: Format.Number(tier.tierNum + 1); lit: true; size: Theme.buttonSize }
                }
                Column {
                    Layout.fillWidth: true
                    leftPadding: Theme.gap
                    opacity: tier.hasGranted ? 0.5 : 1

                    Repeater {
                        model: tier.rewards

                        RewardLine {
                            required property var modelData

                            item: modelData
                            size: tier.rewards.length > 1 ? 100 : 130
                        }
                    }
                }
                Item {
                    implicitWidth: 350
                    implicitHeight: Theme.finger

                    Loader {
                        anchors.fill: parent
                        active: tier.isOpen

                        sourceComponent: TextButton {
                            objectName: "claimButton"
                            enabled: !dialog.isBusy
                            art: tier.isFree ? "" : "Icons/Video"
                            text: Loc.alize(tier.isFree ? "free" : "watch_video_button")
                            tone: tier.isFree ? Theme.go : Theme.calm
                            onClicked: dialog.OnWatchAdClicked(tier.tierNum)
                        }
                    }
                    Picture {
                        objectName: tier.hasGranted ? "grantedMark" : "lockedMark"
                        anchors.centerIn: parent
                        visible: !tier.isOpen
                        art: tier.hasGranted ? "Promotions/Claimed" : "Icons/Lock"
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
