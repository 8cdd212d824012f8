import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

DailyBonusRvLadderDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("daily_ladder_header")
        closes: dialog

        header: Picture { art: "Hud/Gift"; size: 180 }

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

            Rung {
                id: rung

                required property int index
                required property var reward
                required property string standing

                number: index + 1
                isOpen: standing === "current"
                isDone: standing === "claimed"
                button: TextButton {
                    objectName: "watchButton"
                    art: "Icons/Video"
                    tone: Theme.calm
                    text: Loc.alize("daily_ladder_watch")
                    onClicked: dialog.OnItemSelected(rung.index)
                }

                RewardTile { reward: rung.reward; size: 180; highlighted: rung.index === rungs.count - 1 }
            }
        }
        Countdown { objectName: "rvLadderTimer"; visible: dialog.isRvLadderOnCooldown; endsAt: dialog.rvLadderResetsAt; key: "daily_ladder_resets" }
    }
}
