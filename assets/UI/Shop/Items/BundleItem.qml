import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

BundleLayoutItem {
    id: item

    width: parent?.width ?? 0
    height: 540

    GameButton {
        objectName: "detailsButton"
        anchors { fill: parent; topMargin: Theme.gap }
        onClicked: item.OnClickFrame()

        Spotlight { anchors.fill: parent }
        Picture { anchors.centerIn: icon; art: "Board/Glow"; size: 420 }
        Icon { id: icon; x: 1.5 * Theme.gap; y: Theme.margin; asset: item.icon; size: 340 }
        Countdown {
            anchors { horizontalCenter: icon.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.margin }
            visible: item.expiresOn
            endsAt: item.expiresOn
            digital: true
            lit: true
            endedText: Loc.alize(Loc.IAPLocalizationSheet, "lto_expired")
        }
        ColumnLayout {
            anchors { fill: parent; margins: 1.25 * Theme.gap; leftMargin: icon.x + icon.width + Theme.gap }

            LineLabel { text: item.itemName; lit: true; size: Theme.headingSize; horizontalAlignment: Text.AlignHCenter }
            RewardRow { rewards: item.items; tileSize: Math.min(180, width / Math.max(1, rewards.length) - Theme.gap) }
            PriceButton {
                objectName: "buyButton"
                visible: price.kind
                implicitWidth: 420
                price: item.price
                onClicked: item.OnPurchaseClicked()
            }
        }
        Ribbon { x: Theme.gap; y: -height / 3; text: item.bonus; size: Theme.textSize }
    }
}
