import QtQuick
import UI.Upgrades
import Zedoza.Game

UtilityUpgradeDialog {
    id: root

    CardUpgradeView { id: utility; etid: root.utilityEtid }
    UpgradeCard { view: utility; dialog: root }
}
