import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

BuyTowerButton {
    id: area

    width: 460
    height: 170

    TextButton {
        id: button
        objectName: "buyTowerButton"
        anchors.fill: parent
        visible: !area.isSelling
        enabled: area.canBuy
        art: "Icons/Coin"
        caption: Loc.alize("buy_tower")
        text: area.towerCostText
        tone: Theme.gold
        eventButtonID: "buy_tower"
        audioId: "TowerBuy"
        onClicked: area.clicked()

        TutorialAnchor {}
        Invitation { target: button; isOn: area.isInviting }
    }
    Picture {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -24 }
        visible: area.isSelling
        width: 260
        height: 156
        art: "Board/SellArea"

        AmountFace {
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: -12 }
            height: 68
            art: "Icons/Coin"
            amount: "+" + area.sellText
        }
    }
}
