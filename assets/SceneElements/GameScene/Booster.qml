import QtQuick
import UI.Hud
import UI.Kit
import Zedoza.Game

BoosterButton {
    id: booster

    property alias art: button.art

    HudButton {
        id: button
        isLocked: booster.locked
        tone: booster.isActive ? Theme.go : Theme.wood
        countdown: booster.cooldownTimerText
        eventButtonID: booster.objectName
        onClicked: booster.OnClicked()
    }
}
