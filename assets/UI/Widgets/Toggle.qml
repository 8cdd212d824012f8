import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A switch with its words. It shows `checked` and asks for the other state; the screen decides.
GameButton {
    id: toggle

    property alias text: label.text
    property bool checked: false

    signal toggled(bool isOn)

    Layout.fillWidth: text !== ""
    implicitWidth: track.width + (text ? label.implicitWidth + Theme.gap : 0)
    implicitHeight: Math.max(Theme.finger, label.implicitHeight)
    opacity: enabled ? 1 : 0.5
    onClicked: toggled(!checked)

    LabelFace {
        id: label
        anchors { left: parent.left; right: track.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        horizontalAlignment: Text.AlignLeft
    }
    Rectangle {
        id: track
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 180
        height: 80
        radius: height / 2
        color: toggle.checked ? Theme.go[1] : Theme.wood[2]
        border { width: Theme.line; color: Theme.ink }

        Knob {
            x: toggle.checked ? track.width - width : 0
            anchors.verticalCenter: parent.verticalCenter

            Behavior on x { NumberAnimation { duration: Theme.quick } }
        }
    }
}
