import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// All that a player shows of themselves, down a card.
ColumnLayout {
    id: facts

    required property var profile
    property string name
    default property alias besideAvatar: avatar.data

    spacing: Theme.gap

    Avatar { id: avatar; objectName: "avatar"; portrait: facts.profile.portrait; size: 340 }
    Heading { objectName: "screenName"; text: facts.name; maximumLineCount: 2; elide: Text.ElideRight }
    Slip {
        Layout.fillWidth: true
        implicitHeight: Theme.finger

        RowLayout {
            anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }

            LineLabel { objectName: "level"; visible: text; text: facts.profile.level; size: Theme.buttonSize }
            Score { Layout.alignment: Qt.AlignCenter; text: Format.Number(facts.profile.score); size: Theme.buttonSize }
        }
    }
    Note { visible: text; text: facts.profile.wordsPlayed }
    Note { objectName: "lastSeen"; visible: text; text: facts.profile.lastSeen }
}
