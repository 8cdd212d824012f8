import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

RateAppSoftPromptDialog {
    id: dialog

    property real turn: stars > 0 ? 1 : 0  // from the rating to the offer of feedback

    Behavior on turn { NumberAnimation { duration: 500 } }

    component Group: ColumnLayout {
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: Theme.margin
        visible: opacity > 0
    }

    DialogCard {
        title: Loc.alize("rate_app_header_text", { appName: dialog.appName })
        closes: dialog

        Picture { art: "Icons/Heart"; size: 240 }
        Item {
            Layout.fillWidth: true
            implicitHeight: Math.max(rateGroup.implicitHeight, feedbackGroup.implicitHeight)

            Group {
                id: rateGroup
                opacity: 1 - dialog.turn

                LabelFace { text: Loc.alize("rate_app_body_text", { appName: dialog.appName }) }
                Row {
                    Layout.alignment: Qt.AlignCenter
                    spacing: Theme.smallGap

                    Repeater {
                        objectName: "stars"
                        model: 5

                        GameButton {
                            id: star

                            required property int index

                            width: 170
                            height: 170
                            onClicked: dialog.OnStarsClicked(index + 1)

                            Picture { size: star.width; art: "Icons/Star"; scale: star.pressed ? 1.15 : 1 }
                        }
                    }
                }
                Note { text: Loc.alize("rate_app_cta_text", { appName: dialog.appName }) }
            }
            Group {
                id: feedbackGroup
                opacity: dialog.turn
                enabled: dialog.turn === 1  // a second tap on a star must not land here

                LabelFace { text: Loc.alize("rate_app_feedback_body_text", { appName: dialog.appName }) }
                Note { text: Loc.alize("rate_app_feedback_cta_text", { appName: dialog.appName }) }
                RowLayout {
                    Layout.alignment: Qt.AlignCenter
                    spacing: Theme.gap

                    TextButton { objectName: "cancelButton"; tone: Theme.wood; text: Loc.alize("rate_app_cancel_button"); onClicked: dialog.OnEscapePressed() }
                    TextButton { objectName: "feedbackButton"; text: Loc.alize("rate_app_feedback_button"); onClicked: dialog.OnFeedbackClicked() }
                }
            }
        }
    }
}
