import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Social
import UI.Widgets
import Zedoza.Game

LeagueRewardsDialog {
    id: dialog

    readonly property bool isChestShut: slide === LeagueRewardsDialog.RewardPreview

    component Slide: ColumnLayout {
        required property bool isShown

        anchors.fill: parent
        spacing: Theme.gap
        opacity: isShown ? 1 : 0
        visible: isShown || opacity > 0

        Behavior on opacity { NumberAnimation { duration: 500 } }
    }
    component Spotlight: Item {
        Layout.fillWidth: true
        Layout.fillHeight: true

        LanternGlow { anchors.centerIn: parent; size: 940 }
    }

    onChanged: if (slide === LeagueRewardsDialog.RewardDetails || slide === LeagueRewardsDialog.Intro && outcome === "promoted") leaves.play()

    DialogCard {
        title: Loc.alize("league_season_over")

        Item {
            Layout.fillWidth: true
            implicitHeight: 1240

            Slide {
                objectName: "intro"
                isShown: dialog.slide === LeagueRewardsDialog.Intro

                Heading { text: dialog.outcome && Loc.alize("league_" + dialog.outcome); size: Theme.titleSize }
                LabelFace { text: dialog.position === 1 ? Loc.alize("league_final_first") : Loc.alize("league_final_place", { place: Format.Number(dialog.position) }) }
                Spotlight { LeagueBadge { anchors.centerIn: parent; tierId: dialog.newTierId; size: 640 } }
                Heading { text: dialog.newTierName }
            }
            Slide {
                isShown: dialog.slide === LeagueRewardsDialog.FinalLeaderboard

                Heading { text: Loc.alize("league_final_standings") }
                StandingsList { model: dialog.rows }
            }
            Slide {
                isShown: dialog.isChestShut

                Heading { text: Loc.alize("league_chest_title") }
                Spotlight {
                    GameButton {
                        id: chest
                        objectName: "chest"
                        anchors.centerIn: parent
                        width: 840
                        height: width
                        onClicked: dialog.OnContinueClicked()

                        Icon { anchors.fill: parent; asset: dialog.chest || "Art/Chests/Wooden" }
                    }
                    Jiggler { backAndForth: [chest]; pulsed: [chest]; delay: 1500 }
                }
            }
            Slide {
                objectName: "rewards"
                isShown: dialog.slide === LeagueRewardsDialog.RewardDetails

                Heading { text: Loc.alize("league_chest_opened") }
                Spotlight { Icon { anchors.centerIn: parent; asset: (dialog.chest || "Art/Chests/Wooden") + "_Open"; size: dialog.rewards.length > 2 ? 560 : 760 } }
                Repeater {
                    model: dialog.rewards

                    RewardLine {
                        required property var modelData

                        item: modelData
                        size: dialog.rewards.length > 2 ? 110 : 190
                    }
                }
            }
            Slide {
                objectName: "nextSeason"
                isShown: dialog.slide === LeagueRewardsDialog.NextSeason

                Heading { text: Loc.alize("league_next_season_title") }
                Spotlight { LeagueProfileFrame { anchors.centerIn: parent; tierId: dialog.newTierId; profile: dialog.me; size: 640 } }
                LabelFace { text: Loc.alize("league_next_season_body", { league: dialog.newTierName }) }
            }
        }

        footer: TextButton {
            objectName: "continueButton"
            text: Loc.alize(dialog.isChestShut ? "league_open_chest" : "league_continue")
            onClicked: dialog.OnContinueClicked()
        }
    }
    LeafBurst { id: leaves; anchors.centerIn: parent }
}
