import QtQuick
import UI.Hud
import Zedoza.Game

EventHUDScore {
    id: score

    featureEtid: Template.Events
    levelType: EventHUDScore.ProgressionLevelType
    waitsForRegistration: true  // the battle itself scores in no event: for anybody else it would only ever read 0
    onScored: bounce.restart()

    HudButton {
        id: button
        objectName: "eventScore"
        caption: score.amount
        onClicked: score.OnClicked()

        Icon { anchors.fill: parent; asset: score.icon }
    }
    SequentialAnimation {
        id: bounce

        NumberAnimation { target: button; property: "scale"; to: 1.2; duration: 150 }
        NumberAnimation { target: button; property: "scale"; to: 1; duration: 100 }
    }
}
