import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

FacebookConnectPromptDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("fbc_prompt_header")
        closes: dialog

        RowLayout {
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.gap

            Repeater {
                model: ["Fox", "Owl", "Hedgehog", "Mouse"]

                Avatar {
                    id: friend

                    required property int index
                    required property string modelData

                    builtIn: SocialIcons.CannedAvatar(modelData)
                    size: 210
                    opacity: 0

                    SequentialAnimation on opacity {
                        Wait { duration: 250 * friend.index }
                        NumberAnimation { to: 1; duration: 500 }
                    }
                }
            }
        }
        LabelFace { text: Loc.alize("fbc_prompt_body") }

        footer: TextButton {
            objectName: "okButton"
            text: Loc.alize("fbc_prompt_button")
            enabled: !dialog.isBusy
            onClicked: dialog.OnOkClicked()
        }
    }
}
