import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A few words that praise something: "Best value", "50% off".
Rectangle {
    id: ribbon

    property alias text: label.text
    property alias size: label.size
    property var tone: Theme.danger

    Layout.alignment: Qt.AlignCenter
    visible: text
    implicitWidth: label.implicitWidth + label.size
    implicitHeight: 1.6 * label.size
    radius: height / 2
    border { width: Theme.line - 1; color: Theme.ink }
    gradient: Gradient {
        GradientStop { position: 0; color: ribbon.tone[1] }
        GradientStop { position: 1; color: ribbon.tone[2] }
    }

    ValueLabel {
        id: label
        anchors { centerIn: parent; verticalCenterOffset: -2 }
        lit: true
        size: Theme.captionSize
    }
}
