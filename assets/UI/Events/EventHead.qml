import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The top of a dialog about an event: its picture, its rules and its time.
ColumnLayout {
    id: head

    required property var of  // the dialog
    readonly property alias splashContainer: splash

    spacing: Theme.gap

    Item { id: splash; Layout.fillWidth: true; implicitHeight: 400 }
    LabelFace { objectName: "rules"; text: head.of.rules }
    RowLayout {
        Layout.alignment: Qt.AlignCenter
        spacing: Theme.smallGap

        Picture { art: "Icons/Clock"; size: 60 }
        ValueLabel {
            objectName: "eventTime"
            text: head.of.hasEnded ? Loc.alize("event_over")
                                       : Loc.alize(head.of.hasStarted ? "event_ends_in" : "event_starts_in", { time: head.of.timeLeft })
            color: Theme.inkSoft
        }
    }
}
