import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The usual button: words, a picture before them if need be, and a colour that says what it does.
GameButton {
    id: button

    property alias caption: face.caption
    property alias text: face.text
    property alias art: face.art
    property alias icon: face.icon
    property alias tone: face.tone
    property alias textColor: face.textColor
    property alias textSize: face.textSize

    Layout.alignment: Qt.AlignCenter
    implicitWidth: face.implicitWidth
    implicitHeight: face.implicitHeight

    ButtonFace {
        id: face
        anchors.fill: parent
        pressed: button.pressed
    }
}
