import QtQuick
import UI.Kit
import Zedoza.Game

// A place on a board, counted from 1. The first three stand on medals.
Item {
    id: medal

    required property int place

    readonly property bool hasMedal: place >= 1 && place <= 3

    implicitWidth: 96
    implicitHeight: 96

    Picture { anchors.fill: parent; art: medal.hasMedal ? "Icons/Medal_" + medal.place : "" }
    ValueLabel {
        objectName: "place"
        anchors.centerIn: parent
        scale: Math.min(1, (medal.hasMedal ? 0.64 : 1.1) * medal.width / width)
        text: Format.Number(medal.place)
        color: medal.hasMedal ? Theme.ink : Theme.inkSoft
    }
}
