import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

TowerMenu {
    id: menu

    PanelSlide {
        panel: menu

        sourceComponent: PageFrame {
            objectName: "towerMenu"
            title: Loc.alize("hud_towers")
            closes: menu

            corner: [
                ResourceAmount { art: "Icons/Hammer"; resourceEtid: Template.Hammers },
                HudPlace { folder: "UI/Hud/Battle/TowerMenu" }
            ]

            Repeater {
                objectName: "towerClasses"
                model: menu.towerClasses.length

                Later {
                    id: section

                    required property int index

                    turn: index
                    sourceComponent: ClassSection { towerClass: menu.towerClasses[section.index] }
                }
            }
            Later {
                turn: menu.towerClasses.length
                sourceComponent: MenuSection {
                    title: Loc.alize("menu_power_ups")
                    etids: menu.powerUpEtids
                    onEntryClicked: etid => menu.OnPowerUpListItemClicked(etid)
                }
            }
            Later {
                turn: menu.towerClasses.length + 1
                onLoaded: menu.isPageComplete = true
                Component.onDestruction: menu.isPageComplete = false
                sourceComponent: MenuSection {
                    title: Loc.alize("menu_utilities")
                    etids: menu.utilityEtids
                    onEntryClicked: etid => menu.OnUtilitiesListItemClicked(etid)
                }
            }
        }
    }
}
