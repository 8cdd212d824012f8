import QtQuick
import UI.Kit
import Zedoza.Game

// Buys something for a Price. One that is too high may still be tapped: what follows is up to the screen.
TextButton {
    id: button

    required property var price

    readonly property Component priceIcon: Icon { asset: button.price.icon }

    enabled: price.text !== ""
    text: price.text || "…"
    textColor: price.isTooHigh ? Theme.tooHigh : Theme.cream
    icon: price.icon ? priceIcon : null
    tone: price.isTooHigh ? Theme.paleGold : price.kind === "resource" ? Theme.gold : price.kind === "video" ? Theme.calm : Theme.go
}
