import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// One of many, between the buttons that lead to its neighbours.
RowLayout {
    id: stepper

    property alias text: label.text

    signal previous
    signal next

    spacing: Theme.gap

    ToolButton { objectName: "previous"; Layout.fillWidth: false; text: "<"; tone: Theme.gold; onClicked: stepper.previous() }
    LabelFace { id: label; objectName: "current"; Layout.preferredWidth: 0 }
    ToolButton { objectName: "next"; Layout.fillWidth: false; text: ">"; tone: Theme.gold; onClicked: stepper.next() }
}
