import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

SubscriptionLayoutItem {
    id: item

    width: parent?.width ?? 0
    height: 540

    Spotlight {
        anchors { fill: parent; topMargin: Theme.gap }

        LanternGlow { anchors.centerIn: crest; size: 440 }
        Picture { id: crest; x: 1.5 * Theme.gap; anchors.verticalCenter: parent.verticalCenter; art: "Shop/Club"; size: 340 }
        ColumnLayout {
            anchors { fill: parent; margins: 1.25 * Theme.gap; leftMargin: crest.x + crest.width + Theme.gap }

            AnimatedTextLabel { text: Loc.alize(Loc.Shop, "subscribe_big_text"); lit: true; size: Theme.headingSize }
            LabelFace { text: item.bannerTextTop; lit: true; color: Theme.gain }
            Note { text: item.bannerTextBottom; lit: true }
            TextButton {
                objectName: "buyButton"
                text: Loc.alize(Loc.Shop, "subscribe_button_text")
                onClicked: item.OnPurchaseClicked()
            }
        }
        Ribbon { x: Theme.gap; y: -height / 3; text: Loc.alize(Loc.Shop, "subscribe_header_text") }
    }
}
