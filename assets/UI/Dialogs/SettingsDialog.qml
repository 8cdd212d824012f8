import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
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

    component Entry: TextButton {
        Layout.fillWidth: true
        Layout.preferredWidth: 1
        textSize: 42  // the longest fits, and all are alike
        tone: Theme.calm
    }

    DialogCard {
        title: Loc.alize("settings_header")
        closes: dialog

        ListRow {
            objectName: "profileRow"
            onClicked: dialog.OnProfileClicked()

            Avatar { portrait: dialog.profile.portrait; size: 130 }
            LineLabel { objectName: "screenName"; text: dialog.profile.fullName }
            Score { text: dialog.score }
            IconButton { objectName: "editProfileButton"; art: "Icons/Quill"; tone: Theme.gold; onClicked: dialog.OnEditProfileClicked() }
        }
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

            Picture { Layout.leftMargin: Theme.gap; Layout.rightMargin: Theme.gap; art: "Icons/Haptics" }
            LineLabel { text: Loc.alize("settings_haptics") }
            Toggle {
                objectName: "hapticsSwitch"
                checked: dialog.isHapticsOn
                onToggled: isOn => isOn ? dialog.OnHapticsOffClicked() : dialog.OnHapticsOnClicked()
            }
        }
        RowLayout {
            visible: dialog.offersAutoMerge
            spacing: Theme.margin

            Picture { Layout.leftMargin: Theme.gap; Layout.rightMargin: Theme.gap; art: "Hud/BoosterAutoMerge" }
            LineLabel { text: Loc.alize("settings_auto_merge") }
            Toggle {
                objectName: "autoMergeSwitch"
                checked: dialog.isAutoMergeOn
                onToggled: isOn => isOn ? dialog.OnAutoMergeOffClicked() : dialog.OnAutoMergeOnClicked()
            }
        }
        GridLayout {
            columns: 2
            columnSpacing: Theme.gap
            rowSpacing: Theme.gap

            Entry {
                objectName: "languageButton"
                // The others stand in pairs.
                Layout.columnSpan: 1 + (dialog.offersPromoCodes + dialog.offersSocialNetwork + privacy.isRequired) % 2
                art: "Icons/Language"
                text: Layout.columnSpan > 1 ? Loc.alize("settings_language", { language: dialog.language }) : dialog.language
                onClicked: dialog.OnLocaleButtonClicked()
            }
            Entry {
                objectName: "supportButton"
                art: "Icons/Mail"
                text: Loc.alize("settings_support")
                onClicked: dialog.OnSupportButtonClicked()
            }
            Entry {
                objectName: "promoCodesButton"
                visible: dialog.offersPromoCodes
                art: "Icons/Ticket"
                text: Loc.alize("promo_code_button")
                onClicked: dialog.OnPromotionCodeClicked()
            }
            Entry {
                objectName: "connectButton"
                visible: dialog.offersSocialNetwork
                art: "Icons/Friends"
                text: Loc.alize("settings_connect")
                onClicked: dialog.OnFacebookConnectClicked()
            }
            Entry {
                objectName: "privacyButton"
                visible: privacy.isRequired
                art: "Icons/Privacy"
                text: Loc.alize("privacy_options_button")
                onClicked: {
                    privacy.OnClicked()
                    dialog.Close()
                }

                PrivacyOptions { id: privacy }
            }
        }
        GameButton {
            objectName: "deleteAccountButton"
            Layout.alignment: Qt.AlignCenter
            implicitWidth: deleteLabel.implicitWidth + 2 * Theme.margin
            implicitHeight: Theme.finger
            onClicked: dialog.OnDeleteAccountClicked()

            ValueLabel {
                id: deleteLabel
                anchors.centerIn: parent
                text: Loc.alize("settings_delete_account")
                color: Theme.danger[2]
                font.underline: true
            }
        }
        Note { objectName: "chatDebug"; visible: text; text: dialog.chatDebug }
        DeveloperOnly { layout: "SettingsButton" }
        Note { text: Loc.alize("settings_player", { player: dialog.playerId, version: dialog.appVersion }) }
    }
}
