import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

SettingsDialog {
    id: dialog

    component Switch: IconButton {
        id: onOff

        property bool isOn

        signal turnedOn
        signal turnedOff

        tone: isOn ? Theme.go : Theme.asleep
        onClicked: isOn ? turnedOff() : turnedOn()

        Rectangle {
            visible: !onOff.isOn
            anchors { centerIn: parent; verticalCenterOffset: -7 }
            width: 110
            height: 18
            radius: height / 2
            rotation: -45
            color: Theme.danger[1]
            border { width: 4; color: Theme.ink }
        }
    }

    DialogCard {
        title: Loc.alize("settings_header")
        closes: dialog

        RowLayout {
            spacing: Theme.margin

            Switch {
                objectName: "soundSwitch"
                art: "Icons/Sound"
                isOn: dialog.soundVolume > 0
                onTurnedOn: dialog.OnSoundMutedIconClicked()
                onTurnedOff: dialog.OnSoundIconClicked()
            }
            Slider {
                objectName: "soundSlider"
                value: dialog.soundVolume
                onMoved: dialog.OnSoundSliderVolumeChanged(value)
            }
        }
        RowLayout {
            spacing: Theme.margin

            Switch {
                objectName: "musicSwitch"
                art: "Icons/Music"
                isOn: dialog.musicVolume > 0
                onTurnedOn: dialog.OnMusicMutedIconClicked()
                onTurnedOff: dialog.OnMusicIconClicked()
            }
            Slider {
                objectName: "musicSlider"
                value: dialog.musicVolume
                onMoved: dialog.OnMusicSliderVolumeChanged(value)
            }
        }
        RowLayout {
            spacing: Theme.margin

            Switch {
                objectName: "hapticsSwitch"
                art: "Icons/Haptics"
                isOn: dialog.isHapticsOn
                onTurnedOn: dialog.OnHapticsOffClicked()
                onTurnedOff: dialog.OnHapticsOnClicked()
            }
            LineLabel { text: Loc.alize("settings_haptics") }
        }
        TextButton {
            objectName: "privacyButton"
            visible: privacy.isRequired
            text: Loc.alize("privacy_options_button")
            tone: Theme.calm
            onClicked: privacy.OnClicked()

            PrivacyOptions { id: privacy }
        }
        Note { text: Loc.alize("settings_player", { player: dialog.playerId, version: dialog.appVersion }) }
    }
}
