import UI.Widgets
import Zedoza.Game

EventNotRegisteredDialog {
    id: dialog

    splashImageContainer: head.splashContainer

    DialogCard {
        title: dialog.header
        closes: dialog

        EventHead { id: head; of: dialog }

        footer: TextButton { objectName: "okButton"; visible: dialog.hasStarted; text: Loc.alize("event_ok"); onClicked: dialog.Close() }
    }
}
