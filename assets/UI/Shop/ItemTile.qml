import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

// The look of an item that shares its row with two others. Children go below its name.
Slip {
    id: tile

    required property ShopItemViewBase view
    property alias tone: spotlight.tone
    property string caption   // above the price
    property string waitText  // on the button while there is no price
    property bool hasDetails: false
    property int pictureHeight: 250
    property alias buttonHeight: button.height
    default property alias lines: details.data

    signal detailsWanted

    anchors { fill: parent; topMargin: Theme.gap }
    highlighted: view.ribbon

    GameButton {
        id: picture
        objectName: "detailsButton"
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.smallGap }
        height: tile.pictureHeight
        enabled: tile.hasDetails
        onClicked: tile.detailsWanted()

        Spotlight { id: spotlight; anchors.fill: parent; border.width: 0; radius: Theme.smallGap }
        Picture { anchors.centerIn: parent; art: "Board/Glow"; size: parent.height }
        Icon { anchors.centerIn: parent; asset: tile.view.icon; size: tile.pictureHeight - 30; scale: picture.pressed ? 0.94 : 1 }
        Picture {
            anchors { right: parent.right; top: parent.top; margins: Theme.line }
            visible: tile.hasDetails
            art: "Hud/Hint"
            size: 60
        }
        Ribbon { anchors { right: parent.right; bottom: parent.bottom; margins: Theme.line } text: tile.view.bonus; tone: Theme.go }
    }
    ColumnLayout {
        id: details
        anchors { left: picture.left; right: picture.right; top: picture.bottom; margins: Theme.smallGap }
        spacing: 2

        LabelFace {
            Layout.preferredHeight: 1.25 * size
            text: tile.view.itemName
            fontSizeMode: Text.Fit
            minimumPixelSize: 24
        }
    }
    PriceButton {
        id: button
        objectName: "buyButton"
        anchors { left: picture.left; right: picture.right; bottom: parent.bottom; bottomMargin: 1.5 * Theme.smallGap }
        visible: price.kind || tile.waitText
        caption: tile.caption
        price: tile.view.price
        text: price.text || tile.waitText
        onClicked: tile.view.OnPurchaseClicked()
    }
    Ribbon { anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top } text: tile.view.ribbon }
}
