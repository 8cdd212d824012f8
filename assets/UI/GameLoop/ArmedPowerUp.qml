import QtQuick
import UI.Kit
import Zedoza.Game

// Says what the next touch will do. It lies on the merge board, whose towers rest meanwhile.
PaperPanel {
    id: hint

    property url icon

    objectName: "armedPowerUp"
    z: 2
    width: 860
    height: 200
    visible: icon != ""

    Picture {
        id: picture
        x: Theme.gap
        anchors.verticalCenter: parent.verticalCenter
        width: 160
        height: width
        source: hint.icon

        Invitation { target: picture; isOn: hint.visible }
    }
    LabelFace {
        anchors { left: picture.right; right: parent.right; margins: Theme.gap; verticalCenter: parent.verticalCenter }
        text: Loc.alize("aim_power_up")
    }
}
