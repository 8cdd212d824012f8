import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

PushNotificationPromptDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("pn_prompt_header")
        closes: dialog

        Picture { id: bell; art: "Prompts/Bell"; size: 360; transformOrigin: Item.Top }
        LabelFace { text: Loc.alize("pn_prompt_body") }

        footer: TextButton { objectName: "okButton"; enabled: !dialog.isBusy; text: Loc.alize("pn_prompt_button"); onClicked: dialog.OnOkClicked() }
    }
    Jiggler { backAndForth: [bell]; delay: 1500 }
}
