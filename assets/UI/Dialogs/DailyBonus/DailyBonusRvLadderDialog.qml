import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

DailyBonusRvLadderDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("daily_ladder_header")
        closes: dialog

        ListRow {
            objectName: "freeItem"
            tappable: false
            highlighted: !dialog.isFreeItemOnCooldown

            RewardTile { reward: dialog.freeItem; size: 180 }
            LabelFace { text: Loc.alize("daily_ladder_free"); horizontalAlignment: Text.AlignLeft }
            TextButton {
                objectName: "freeButton"
                visible: !dialog.isFreeItemOnCooldown
                text: Loc.alize("daily_ladder_take")
                onClicked: dialog.OnItemSelected(-1)
            }
            Countdown { objectName: "freeItemTimer"; visible: dialog.isFreeItemOnCooldown; endsAt: dialog.freeItemAvailableAt }
        }
        Heading { text: Loc.alize("daily_ladder_climb") }
        Repeater {
            id: rungs
            objectName: "rungs"
            model: dialog.rvLadderItems

            ListRow {
                id: rung

                required property int index
                required property var reward
                required property string standing

                tappable: false
                highlighted: standing === "current"

                RewardTile { reward: rung.reward; size: 180; highlighted: rung.index === rungs.count - 1 }
                LabelFace {
                    text: Loc.alize(rung.index === rungs.count - 1 ? "daily_ladder_top" : "daily_ladder_rung", { rung: rung.index + 1 })
                    color: rung.standing === "current" ? Theme.ink : Theme.inkSoft
                    horizontalAlignment: Text.AlignLeft
                }
                TextButton {
                    objectName: "watchButton"
                    visible: rung.standing === "current"
                    art: "Icons/Video"
                    tone: Theme.calm
                    text: Loc.alize("daily_ladder_watch")
                    onClicked: dialog.OnItemSelected(rung.index)
                }
                Picture { visible: rung.standing !== "current"; Layout.rightMargin: Theme.margin; art: rung.standing === "claimed" ? "Icons/Check" : "Icons/Lock" }
            }
        }
        Countdown { objectName: "rvLadderTimer"; visible: dialog.isRvLadderOnCooldown; endsAt: dialog.rvLadderResetsAt; key: "daily_ladder_resets" }
    }
}
