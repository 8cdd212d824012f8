import QtQuick
import UI.Hud
import UI.Kit
import Zedoza.Game

PowerUpSlots {
    id: row
    objectName: "powerUpRow"

    powerUpSlotContainer: line
    width: line.width
    height: line.height

    Row {
        id: line
        spacing: Theme.smallGap

        Repeater {
            objectName: "powerUpSlots"
            model: row.count

            PowerUpSlot {
                id: slot

                required index

                width: button.width
                height: 156

                HudButton {
                    id: button
                    objectName: "powerUpButton"
                    isBare: !slot.powerUpEtid
                    caption: slot.isArmed && !countdown ? slot.displayNameText : ""
                    countdown: slot.cooldownTimerText
                    tone: slot.isArmed ? Theme.gold : countdown ? Theme.asleep : Theme.calm
                    eventButtonID: slot.powerUpEtid ? "power_up_slot_" + slot.index : ""
                    onClicked: slot.OnSelected()

                    Icon { anchors.fill: parent; opacity: button.countdown ? 0.4 : 1; asset: slot.icon }
                    EmptySlot { visible: button.isBare; anchors.centerIn: parent; text: button.isBare && !button.countdown ? slot.displayNameText : "" }
                    Invitation { target: button; isOn: slot.isArmed }
                }
            }
        }
    }
}
