import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

EditPlayerProfileDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("profile_edit_header")
        closes: dialog

        header: NameField {
            id: name
            originalText: dialog.originalText
            errorText: dialog.errorText
            placeholderText: Loc.alize("screen_name_header")
        }

        ScrollingGridView {
            objectName: "avatarOptions"
            Layout.maximumHeight: Math.max(implicitHeight, Math.ceil(count / cellsPerRow) * cellHeight)
            cellsPerRow: 4
            model: dialog.avatarOptions
            emptyText: Loc.alize("profile_no_avatars")

            delegate: OptionCell {
                id: cell

                required property int index
                required property var portrait
                required property bool isUpload
                required property bool isSelected

                objectName: isUpload ? "uploadOption" : "avatarOption"
                highlighted: isSelected
                onClicked: dialog.OnPlayerProfileSelected(index)

                Avatar { visible: !cell.isUpload; portrait: cell.portrait; size: 190 }
                Picture { visible: cell.isUpload; art: "Icons/Camera"; size: 120 }
                Note { visible: cell.isUpload; text: Loc.alize("profile_picture_upload") }
            }
        }

        footer: TextButton { objectName: "saveButton"; text: Loc.alize("profile_save"); onClicked: dialog.OnSubmitClicked(name.typed) }
    }
}
