import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

ShopOfferWallView {
    id: item

    width: parent?.width ?? 0
    height: 340

    Spotlight {
        anchors { fill: parent; topMargin: Theme.gap }
        tone: Theme.moss

        RowLayout {
            anchors { fill: parent; margins: 1.25 * Theme.gap }
            spacing: Theme.gap

            ColumnLayout {
                Layout.fillWidth: false
                spacing: 0

                Icon { asset: item.rewardIcon; size: 160 }
                ValueLabel { text: item.rewardLabel; lit: true; size: Theme.buttonSize }
            }
            ColumnLayout {
                LabelFace { text: Loc.alize("offerwall_shop_item"); lit: true }
            }
            TextButton { objectName: "signUpButton"; Layout.maximumWidth: 360; text: Loc.alize("offerwall_sign_up"); onClicked: item.OnPurchaseClicked() }
        }
    }
}
