import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// A step of a ladder: its number, what it holds (its children), and the button that takes it while its turn has come.
ListRow {
    id: rung

    property int number
    property bool isOpen: false
    property bool isDone: false
    property Component button
    default property alias goods: held.data

    tappable: false
    highlighted: isOpen
    content: [
        WoodBar {
            implicitWidth: 104
            implicitHeight: 104
            radius: width / 2
            grains: 0

            ValueLabel { anchors.centerIn: parent; text: Format.Number(rung.number); lit: true; size: Theme.buttonSize }
        },
        Column {
            id: held
            Layout.fillWidth: true
            leftPadding: Theme.gap
            opacity: rung.isDone ? 0.5 : 1
        },
        Item {
            implicitWidth: 350
            implicitHeight: Theme.finger

            Loader { anchors.fill: parent; active: rung.isOpen; sourceComponent: rung.button }
            Picture {
                objectName: rung.isDone ? "grantedMark" : "lockedMark"
                anchors.centerIn: parent
                visible: !rung.isOpen
                art: rung.isDone ? "Icons/Check" : "Icons/Lock"
            }
        }
    ]
}
