import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The emblem of a profile's team. Without one it hides.
TeamEmblem {
    id: team

    property real size: 120

    Layout.alignment: Qt.AlignCenter
    implicitWidth: size
    implicitHeight: size
    visible: emblem

    Emblem { name: team.emblem; size: team.size }
}
