import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// One button of a TabBar, with words, a picture or both. Tests find it as its name and "Tab".
TabButton {
    id: tab

    property string art

    readonly property real share: parent ? parent.width / parent.visibleChildren.length : 0

    objectName: tabName + "Tab"
    Layout.fillWidth: true
    Layout.fillHeight: true
    Layout.preferredWidth: Math.max(share, words.width + 3 * Theme.gap)  // a long word takes a little from the others

    Rectangle {
        anchors { fill: parent; margins: Theme.smallGap + 2 }
        radius: Theme.smallRadius
        opacity: tab.isActive ? 1 : tab.pressed ? 0.25 : 0
        gradient: Gradient {
            GradientStop { position: 0; color: Theme.gold[0] }
            GradientStop { position: 1; color: Theme.gold[1] }
        }

        Behavior on opacity { NumberAnimation { duration: Theme.quick } }
    }
    Row {
        id: words
        anchors.centerIn: parent
        scale: Math.min(1, (tab.width - 2 * Theme.gap) / width)
        spacing: Theme.smallGap
        opacity: tab.enabled ? 1 : 0.5

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            visible: art
            art: tab.art
            size: 80
        }
        ValueLabel {
            anchors.verticalCenter: parent.verticalCenter
            visible: text
            text: tab.label
            color: tab.isActive ? Theme.ink : Theme.cream
        }
    }
}
