import QtQuick
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

BuyTowerButton {
    id: area

    readonly property bool isSelling: side === BuyTowerButton.Selling || side === BuyTowerButton.SellingNow
    readonly property string refusal: canBuy || isCarrying ? "" : side === BuyTowerButton.ShelfFull ? "shelf_full_reason" : "too_few_coins_reason"

    width: 460
    height: 170
    onRefusalChanged: reason.hide()
    transform: ShakeableUI { id: shake; strength: 12 }

    TextButton {
        id: button
        objectName: "buyTowerButton"
        anchors.fill: parent
        visible: area.side === BuyTowerButton.Buying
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
    ButtonFace {
        id: plate
        anchors.fill: parent
        visible: area.side !== BuyTowerButton.Buying
        tone: Theme.wood

        Rectangle {
            anchors { fill: parent; bottomMargin: plate.depth }
            visible: area.isSelling
            radius: Theme.radius
            color: "transparent"
            border { width: 2 * Theme.line; color: area.side === BuyTowerButton.SellingNow ? Theme.lantern : Theme.glow }
        }
        Picture {  // in the middle while a tower is carried: that is where it sells
            id: basket
            x: area.isSelling ? (parent.width - width) / 2 : Theme.gap
            anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -plate.depth / 2 }
            width: 220
            height: 132
            transformOrigin: area.isSelling ? Item.Center : Item.Left
            scale: area.isSelling ? 1 : 0.5
            art: area.side === BuyTowerButton.SellingNow ? "Board/SellArea_Open" : "Board/SellArea"
        }
        Column {
            visible: area.side === BuyTowerButton.ShelfFull
            anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: basket.verticalCenter }
            width: 300

            LabelFace {
                width: parent.width
                text: Loc.alize("shelf_full")
                lit: true
                fontSizeMode: Text.HorizontalFit
                wrapMode: Text.NoWrap
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.smallGap
                scale: Math.min(1, parent.width / width)

                Picture { anchors.verticalCenter: parent.verticalCenter; art: "Icons/Coin"; size: 40 }
                ValueLabel { text: Loc.alize("sell_for", { amount: area.sellText }); lit: true; size: Theme.captionSize }
            }
        }
    }
    MouseArea {
        objectName: "refusedBuyArea"
        anchors.fill: parent
        enabled: area.refusal !== ""
        onClicked: {
            shake.beginShake()
            reason.show(Loc.alize(area.refusal))
        }
    }
    Item {  // above the towers
        parent: area.parent
        anchors.fill: area
        z: 3

        InfoBubble {
            id: reason
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: 2 * Theme.gap }
            width: 860
            isBelow: false
        }
        AmountFace {  // clear of the tower that hides the basket
            objectName: "sellPrice"
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: 90 }
            visible: area.side === BuyTowerButton.SellingNow
            art: "Icons/Coin"
            amount: "+" + area.sellText
        }
    }
}
