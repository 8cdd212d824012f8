import QtQuick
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
    component Slider: MouseArea {
        id: slider

        required property real value

        signal moved(real value)

        width: 620
        height: Theme.finger
        preventStealing: true
        onPressed: mouse => follow(mouse.x)
        onPositionChanged: mouse => follow(mouse.x)

        function follow(x: real) { moved(Math.max(0, Math.min(1, (x - knob.width / 2) / (width - knob.width)))) }

        Rectangle {
            anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
            height: 44
            radius: height / 2
            color: Theme.wood[2]
            border { width: Theme.line; color: Theme.ink }

            Rectangle {
                x: Theme.line
                y: Theme.line
                width: knob.x + knob.width / 2
                height: parent.height - 2 * Theme.line
                radius: height / 2
                color: Theme.gold[1]
            }
        }
        Rectangle {
            id: knob
            anchors.verticalCenter: parent.verticalCenter
            x: slider.value * (slider.width - width)
            width: 96
            height: width
            radius: width / 2
            border { width: Theme.line; color: Theme.ink }
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.brass[0] }
                GradientStop { position: 1; color: Theme.brass[1] }
            }
        }
    }

    DialogCard {
        anchors.centerIn: parent
        title: Loc.alize("settings_header")
        corner: IconButton {
            objectName: "closeButton"
            art: "Icons/Close"
            tone: Theme.danger
            onClicked: dialog.Close()
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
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
                onMoved: volume => dialog.OnSoundSliderVolumeChanged(volume)
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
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
                onMoved: volume => dialog.OnMusicSliderVolumeChanged(volume)
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.margin

            Switch {
                objectName: "hapticsSwitch"
                art: "Icons/Haptics"
                isOn: dialog.isHapticsOn
                onTurnedOn: dialog.OnHapticsOffClicked()
                onTurnedOff: dialog.OnHapticsOnClicked()
            }
            LabelFace {
                width: 620
                height: Theme.finger
                text: Loc.alize("settings_haptics")
                horizontalAlignment: Text.AlignLeft
            }
        }
        LabelFace {
            width: parent.width
            text: Loc.alize("settings_player", { player: dialog.playerId, version: dialog.appVersion })
            color: Theme.inkSoft
            font.pixelSize: Theme.captionSize
        }
    }
}
