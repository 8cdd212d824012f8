import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Social
import UI.Widgets
import Zedoza.Game

CreateEditTeamDialog {
    id: dialog

    DialogCard {
        title: Loc.alize(dialog.isEditMode ? "guild_edit_header" : "guild_create_header")
        closes: dialog

        GameButton {
            objectName: "emblemButton"
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 320
            implicitHeight: 320
            onClicked: dialog.OnTeamBadgeClicked()

            Emblem { name: dialog.currentEmblem; size: parent.width }
            IconFace { x: parent.width - 0.7 * width; y: parent.height - height; scale: 0.8; art: "Icons/Quill"; tone: Theme.gold }
        }
        NameField {
            id: name
            originalText: dialog.originalName
            errorText: dialog.teamNameError
            placeholderText: Loc.alize("guild_name_placeholder")
        }
        Toggle {
            objectName: "autoJoinToggle"
            text: Loc.alize(dialog.needsApproval ? "guild_auto_join_off" : "guild_auto_join_on")
            checked: !dialog.needsApproval
            onToggled: isOn => dialog.OnAutoJoinToggled(isOn)
        }
        RowLayout {
            visible: dialog.hasLevelChoice
            spacing: Theme.gap

            LineLabel { text: Loc.alize("guild_info_level") }
            IconButton {
                objectName: "lowerLevelButton"
                art: "Icons/Back"
                onClicked: dialog.OnRequiredLevelLeftClicked()
            }
            ValueLabel { objectName: "requiredLevel"; text: dialog.requiredLevel }
            IconButton {
                objectName: "higherLevelButton"
                art: "Icons/Back"
                transform: Scale { xScale: -1; origin.x: Theme.finger / 2 }
                onClicked: dialog.OnRequiredLevelRightClicked()
            }
        }
        ResourceAmount { visible: !dialog.isEditMode; Layout.alignment: Qt.AlignCenter; art: "Icons/Gem"; resourceEtid: Template.Gems }

        footer: [
            PriceButton {
                objectName: "createButton"
                visible: !dialog.isEditMode
                implicitWidth: 440
                implicitHeight: 190
                caption: Loc.alize("guild_create")
                price: dialog.cost
                onClicked: dialog.OnCreateClicked(name.typed)
            },
            TextButton {
                objectName: "saveButton"
                visible: dialog.isEditMode
                text: Loc.alize("profile_save")
                onClicked: dialog.OnSaveClicked(name.typed)
            }
        ]
    }
}
