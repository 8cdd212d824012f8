import QtQuick
import UI.Kit
import Zedoza.Game

// Says what the next touch will do, beside the power-ups and clear of the field.
PaperPanel {
    id: hint

    property url icon

    objectName: "armedPowerUp"
    z: 2
    width: 620
    height: 150
    visible: icon != ""

    Picture {
        id: picture
        x: Theme.gap
        anchors.verticalCenter: parent.verticalCenter
        size: 110
        source: hint.icon

        Invitation { target: picture; isOn: hint.visible }
    }
    LabelFace {
        anchors { fill: parent; margins: Theme.gap; leftMargin: 150 }
        text: Loc.alize("aim_power_up")
        fontSizeMode: Text.Fit
        minimumPixelSize: Theme.captionSize
    }
}
