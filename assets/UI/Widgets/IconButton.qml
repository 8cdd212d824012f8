import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A square button that says it all with one picture.
GameButton {
    id: button

    property alias art: face.art
    property alias tone: face.tone

    Layout.alignment: Qt.AlignCenter
    implicitWidth: face.implicitWidth
    implicitHeight: face.implicitHeight

    IconFace {
        id: face
        anchors.fill: parent
        pressed: button.pressed
    }
}
