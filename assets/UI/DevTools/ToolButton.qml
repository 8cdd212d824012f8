import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// A small button for the many that a tool has: it shares its row with the others, and its words may wrap.
GameButton {
    id: button

    property alias text: label.text
    property alias tone: face.tone

    Layout.fillWidth: true
    implicitWidth: Theme.finger
    implicitHeight: Theme.finger

    ButtonFace {
        id: face
        anchors.fill: parent
        pressed: button.pressed
    }
    LabelFace {
        id: label
        anchors { fill: parent; leftMargin: Theme.smallGap; rightMargin: Theme.smallGap; bottomMargin: button.pressed ? 0 : face.depth }
        lit: true
        size: /^[-+<>\d]{1,3}$/.test(text) ? Theme.buttonSize : Theme.captionSize + 2
    }
}
