import QtQuick
import QtQuick.Layouts
import UI.Social
import Zedoza.Game

// The frame of a tier with its stars, around a player's picture or waiting for one.
Item {
    id: frame

    property string tierId
    property var profile
    property real size: 220

    Layout.alignment: Qt.AlignCenter
    implicitWidth: size
    implicitHeight: size

    Loader {
        anchors.centerIn: parent
        active: !!frame.profile
        sourceComponent: Avatar { objectName: "myAvatar"; portrait: frame.profile.portrait; size: 0.6 * frame.size }
    }
    Icon { anchors.fill: parent; asset: frame.tierId ? "UI/Leagues/ProfileFrames/" + frame.tierId : "" }
}
