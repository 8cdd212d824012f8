import QtQuick
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Everything keeps to the strips that no stage's path crosses: two rows at the top and one below them, one between the
// path and the merge board, one at the foot. UI/Hud/README.md says how a feature adds its button.
GameScene {
    id: scene

    waveBar: trail
    powerUpSlots: powerUps
    towerMenu: towers
    shopMenu: shop
    map: stageMap

    onWaveWon: (waveNumber, comesAgain) => cheer.show("Icons/Star", Loc.alize(comesAgain ? "wave_won_before_boss" : "wave_won", { wave: waveNumber }), true)
    onWaveLost: cheer.show("Icons/Heart", Loc.alize("wave_lost"), false)
    onBegunAnew: cheer.isDue = false

    DesignFrame {
        id: frame

        Item {
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }

            PowerUpRow { id: powerUps; y: 1544 }
            TextButton {
                id: waveContinueButton
                objectName: "waveContinueButton"
                x: Math.max((parent.width - width) / 2, powerUps.width + Theme.gap)
                y: 1556
                width: 450
                visible: scene.isWaveContinueShown
                art: "Icons/Play"
                text: Loc.alize("start_wave", { wave: scene.waveNumber })
                eventButtonID: "wave_continue"
                onClicked: scene.OnWaveContinueButtonClicked()

                Invitation { target: waveContinueButton; isOn: scene.isWaveContinueShown }
            }
            HudPlace {
                anchors.right: parent.right
                y: 1544

                HyperModeButton {
                    id: hyper

                    HudButton {
                        objectName: "hyperModeButton"
                        art: "Icons/Speed"
                        caption: hyper.hyperModeButtonText
                        eventButtonID: "hyper_mode"
                        onClicked: hyper.OnHyperModeButtonClicked()
                    }
                }
            }
            DeveloperOnly { layout: "TestModePresets"; y: 1400; width: parent.width }

            HudPlace {
                x: 346
                y: 2404

                MinMergeLevelSetter {
                    id: mergeLevel

                    AmountFace {
                        objectName: "minMergeLevel"
                        width: 130
                        height: 64
                        art: "Towers/Rank_1"
                        amount: mergeLevel.minMergeLevel
                    }
                }
            }
        }
    }
    HudFrame {
        id: hud

        // Level with the buy button, which lies on the board.
        readonly property real footY: height - frame.slack - 163 * frame.scale - 83

        // Where a notch or a banner shrinks the board, the path lies higher: these move closer together, and shrink
        // only when that is not enough.
        Item {
            id: head

            readonly property int leastHeight: 500
            readonly property real room: frame.slack + 540 * frame.scale
            readonly property real air: Math.max(0, Math.min(40, room - leastHeight))

            scale: Math.min(1, room / leastHeight)
            transformOrigin: Item.TopLeft
            width: parent.width / scale

            Purse { y: settingsButton.y + 30 }
            HudPlace {
                anchors { right: settingsButton.left; rightMargin: Theme.smallGap }
                y: settingsButton.y - 4
                folder: "UI/Hud/Battle/Corner"
            }
            IconButton {
                id: settingsButton
                objectName: "settingsButton"
                anchors.right: parent.right
                y: 6 + 0.6 * head.air
                art: "Icons/Settings"
                eventButtonID: "settings"
                onClicked: scene.OnSettingsClicked()
            }
            WaveTrail {
                id: trail
                y: 156 + 0.8 * head.air
                width: parent.width
                onReplayClicked: scene.OnReplayBoss()
            }
            HudPlace {
                y: 292 + head.air
                capacity: 3

                Booster { objectName: "coin_booster"; booster: BoosterButton.Coins; art: "Hud/BoosterCoins" }
                Booster { objectName: "tower_booster"; booster: BoosterButton.Towers; art: "Hud/BoosterTowers" }
                Booster { objectName: "auto_merge_booster"; booster: BoosterButton.AutoMerge; art: "Hud/BoosterAutoMerge" }
            }
            HudPlace {
                anchors.right: parent.right
                y: 292 + head.air
                folder: "UI/Hud/Battle/Offers"
                capacity: 3
            }
        }
        WaveCheer {
            id: cheer
            anchors.horizontalCenter: parent.horizontalCenter
            y: 600  // clear of the boosters, and of what shows the wallet
        }
        HudPlace {
            y: hud.footY
            folder: "UI/Hud/Battle/Places"
            capacity: 2

            ShopMenuButton {
                id: shopButton
                isWanted: !!scene.shopMenu

                HudButton {
                    objectName: "shopButton"
                    art: "Hud/Shop"
                    caption: Loc.alize("hud_shop")
                    isCalling: shopButton.chestIndicator
                    eventButtonID: "shop"
                    onClicked: scene.shopMenu.Show()
                }
            }
        }
        HudPlace {
            anchors.right: parent.right
            y: hud.footY
            capacity: 2

            BaseHUDButton {
                featureEtid: Template.Map

                HudButton {
                    objectName: "mapButton"
                    art: "Hud/Map"
                    caption: Loc.alize("hud_map")
                    eventButtonID: "map"
                    onClicked: stageMap.Show()
                }
            }
            TowerMenuButton {
                id: towersButton
                featureEtid: Template.TowerMenu

                HudButton {
                    objectName: "towerMenuButton"
                    art: "Hud/TowerMenu"
                    caption: Loc.alize("hud_towers")
                    isCalling: towersButton.upgradeIndicator
                    eventButtonID: "tower_menu"
                    onClicked: towers.ShowFirstUpgradable()
                }
            }
        }
    }
    StageMapPanel { id: stageMap; anchors.fill: parent }
    ShopMenuPanel { id: shop; anchors.fill: parent }
    TowerMenuPanel { id: towers; anchors.fill: parent }
}
