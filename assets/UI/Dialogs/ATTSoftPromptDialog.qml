import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ATTSoftPromptDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("att_prompt_header")

        Picture { size: 240; art: "Items/Lantern" }
        LabelFace { text: Loc.alize("att_prompt_body") }

        footer: [
            TextButton { objectName: "cancelButton"; text: Loc.alize("att_prompt_cancel"); tone: Theme.wood; onClicked: dialog.OnCancelClicked() },
            TextButton { objectName: "confirmButton"; text: Loc.alize("att_prompt_confirm"); onClicked: dialog.OnConfirmClicked() }
        ]
    }
}
