import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// An OfferCellData: a bead on the thread of offers, what to do, and what it pays.
ListRow {
    id: cell

    required property var partnerAppId
    required property string title
    required property string valueUsd
    required property string timerText
    required property bool isComplete
    required property bool isExpired
    required property bool isLastInList

    signal partnerWanted

    tappable: false
    highlighted: isComplete

    Rectangle {
        implicitWidth: 84
        implicitHeight: 84
        radius: width / 2
        color: cell.isComplete ? Theme.go[1] : cell.isExpired ? Theme.asleep[0] : Theme.paper[1]
        border { width: Theme.line; color: cell.isComplete ? Theme.ink : Theme.wood[1] }

        Rectangle {
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom }
            visible: !cell.isLastInList
            width: Theme.line
            height: (cell.height - parent.height) / 2 + Theme.smallGap
            color: Theme.wood[1]
        }
        Picture { anchors.centerIn: parent; visible: cell.isComplete; art: "Icons/Check"; size: 60 }
    }
    ColumnLayout {
        spacing: 0

        LabelFace { text: cell.title; horizontalAlignment: Text.AlignLeft; color: cell.isExpired ? Theme.inkSoft : Theme.ink }
        Note {
            visible: text
            text: cell.isComplete ? Loc.alize("rewarded_offer_complete") : cell.isExpired ? Loc.alize("rewarded_offer_expired") : cell.timerText
            horizontalAlignment: Text.AlignLeft
        }
    }
    IconButton {
        objectName: "partnerButton"
        visible: cell.partnerAppId > 0 && !cell.isComplete && !cell.isExpired
        art: "Icons/Play"
        tone: Theme.calm
        onClicked: cell.partnerWanted()
    }
    ValueLabel {
        text: cell.valueUsd
        size: Theme.buttonSize
        color: cell.isExpired ? Theme.inkSoft : Theme.go[2]
        font.strikeout: cell.isExpired
    }
}
