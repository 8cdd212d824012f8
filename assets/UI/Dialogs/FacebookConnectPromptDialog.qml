import QtQuick
import QtQuick.Layouts
import UI.Kit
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
                model: ["Normal", "Freeze", "Poison", "AntiAir"]

                Slip {
                    id: friend

                    required property int index
                    required property string modelData

                    implicitWidth: 210
                    implicitHeight: 210
                    radius: width / 2
                    opacity: 0

                    SequentialAnimation on opacity {
                        Wait { duration: 250 * friend.index }
                        NumberAnimation { to: 1; duration: 500 }
                    }

                    Picture { anchors.centerIn: parent; size: 170; art: "Towers/" + friend.modelData + "_Figure" }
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
