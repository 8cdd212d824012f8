import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

EventNotRegisteredDialog {
    id: dialog

    splashImageContainer: head.splashContainer

    DialogCard {
        title: dialog.header
        closes: dialog

        EventHead { id: head; of: dialog }
        LabelFace { visible: dialog.hasStarted && !dialog.hasEnded; text: Loc.alize("event_enter") }

        footer: TextButton { objectName: "okButton"; visible: dialog.hasStarted; text: Loc.alize("event_ok"); onClicked: dialog.Close() }
    }
}
