import QtQuick
import UI.Kit
import Zedoza.Game

// How many of the cards for its next level an item has.
ProgressBar {
    id: bar

    required property int cards
    required property int towerCards  // what that level needs
    property bool isMaxLevel: false
    property bool showUpgradeIcon: true

    readonly property bool canUpgrade: !isMaxLevel && cards >= towerCards

    value: isMaxLevel ? 0 : cards / towerCards
    tone: canUpgrade ? Theme.go : Theme.calm
    text: isMaxLevel ? Loc.alize("card_progress_bar_max") : Loc.alize("card_progress_bar_progress", { curr: cards, req: towerCards })

    Picture {
        id: arrow
        x: -size / 4
        anchors.verticalCenter: parent.verticalCenter
        visible: bar.canUpgrade && bar.showUpgradeIcon
        art: "Icons/Upgrade"
        size: bar.height * 1.4

        Invitation { target: arrow; isOn: true }
    }
}
