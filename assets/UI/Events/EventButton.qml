import QtQuick
import UI.Hud
import UI.Kit
import Zedoza.Game

// What the buttons of all events share; each event's own layout gives the picture.
EventHUDButton {
    id: event

    property alias icon: picture.asset

    width: button.width
    height: button.height

    HudButton {
        id: button
        objectName: "eventButton"
        caption: event.name
        countdown: event.phase === "active" ? event.timeLeft : Loc.alize(event.phase === "over" ? "event_over" : "event_soon")
        tone: event.phase === "active" ? Theme.wood : Theme.asleep
        plateRoom: width + Theme.gap - Theme.line
        eventButtonID: "event"
        onClicked: event.OnClick()

        Icon { id: picture; anchors.fill: parent }
    }
    Item {
        anchors.fill: button

        Badge { objectName: "position"; text: event.position; tone: Theme.calm; visible: text && !event.hasClaimed }
        Picture { objectName: "claimedMark"; anchors.right: parent.right; visible: event.hasClaimed; art: "Icons/Check"; size: 64 }
    }
}
