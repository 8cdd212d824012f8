import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

LeagueDialog {
    id: dialog

    PageFrame {
        title: Loc.alize("league_header")
        closes: dialog

        corner: IconButton { objectName: "tutorialButton"; art: "Hud/Hint"; tone: Theme.calm; onClicked: dialog.OnLeaguesTutorialClicked() }

        header: RowLayout {
            spacing: 1.5 * Theme.gap

            LeagueBadge { tierId: dialog.tierId; size: 300 }
            ColumnLayout {
                spacing: Theme.smallGap

                LineLabel { objectName: "tierName"; text: dialog.tierName; display: true; size: Theme.titleSize }
                RowLayout {
                    spacing: Theme.smallGap

                    Picture { art: "Icons/Clock"; size: 60 }
                    LineLabel { objectName: "remainingTime"; text: dialog.remainingTime }
                    ValueLabel { objectName: "day"; Layout.leftMargin: Theme.smallGap; text: Loc.alize("league_day", { day: dialog.dayIndex + 1 }) }
                }
                ProgressBar {
                    id: week
                    Layout.topMargin: Theme.gap
                    implicitHeight: 52
                    tone: Theme.go
                    value: (dialog.dayIndex + 0.5) / 7

                    Repeater {
                        model: 7

                        Rectangle {
                            id: day

                            required property int index
                            readonly property bool isToday: index === dialog.dayIndex

                            y: (week.height - height) / 2
                            x: week.width * (index + 0.5) / 7 - width / 2
                            width: isToday ? 64 : 16
                            height: width
                            radius: width / 2
                            color: isToday ? Theme.gold[0] : Theme.cream
                            border { width: isToday ? Theme.line : 0; color: Theme.ink }
                        }
                    }
                }
            }
        }

        StandingsList {
            model: dialog.rows
            emptyText: dialog.isLoaded ? Loc.alize("event_leaderboard_failed") : ""
        }

        footer: [
            TextButton { objectName: "divisionsButton"; text: Loc.alize("league_divisions"); tone: Theme.calm; onClicked: dialog.OnDivisionsInfoClicked() },
            TextButton { objectName: "pointsButton"; text: Loc.alize("league_points"); tone: Theme.calm; onClicked: dialog.OnPointsInfoClicked() },
            TextButton { objectName: "boosterButton"; visible: dialog.hasBooster; text: Loc.alize("league_boost"); tone: Theme.gold; onClicked: dialog.OnBoosterClicked() }
        ]
    }
}
