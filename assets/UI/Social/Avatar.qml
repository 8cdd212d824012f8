import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A player's round picture: Avatar { portrait: row.profile.portrait }
AvatarIcon {
    id: avatar

    property real size: 120
    property bool isOnline: false

    Layout.alignment: Qt.AlignCenter
    implicitWidth: size
    implicitHeight: size

    Rectangle {
        anchors.fill: parent
        z: -1
        radius: width / 2
        color: Theme.paper[1]
    }
    Picture {
        objectName: "builtInAvatar"
        size: avatar.size
        source: avatar.builtIn
    }
    Rectangle {
        anchors.fill: parent
        radius: width / 2
        color: "transparent"
        border { width: Math.max(Theme.line, avatar.size / 32); color: Theme.ink }
    }
    Rectangle {
        objectName: "onlineBadge"
        anchors { right: parent.right; bottom: parent.bottom }
        visible: avatar.isOnline
        width: 42
        height: width
        radius: width / 2
        color: Theme.go[0]
        border { width: Theme.line; color: Theme.ink }
    }
}
