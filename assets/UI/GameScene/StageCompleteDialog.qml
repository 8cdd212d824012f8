import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

StageCompleteDialog {
    id: dialog

    LanternGlow {
        anchors.centerIn: parent
        width: 1900
        height: width
    }
    DialogCard {
        title: Loc.alize("stage_complete_header")
        closes: dialog.canStay ? dialog : null

        Row {
            id: stars

            Layout.alignment: Qt.AlignCenter

            Repeater {
                model: [200, 280, 200]

                Picture {
                    required property int modelData

                    anchors.verticalCenter: stars.verticalCenter
                    width: modelData
                    height: width
                    art: "Icons/Star"
                }
            }
        }
        LabelFace { text: Loc.alize("stage_complete_body") }

        footer: TextButton {
            objectName: "nextStageButton"
            enabled: !dialog.isLoading
            art: "Icons/Play"
            text: Loc.alize("stage_complete_button")
            onClicked: dialog.OnNextStageClicked()
        }
    }
    LeafBurst {
        z: -1
        anchors.centerIn: parent
        count: 44
        reach: 1100
        Component.onCompleted: play()
    }
}
