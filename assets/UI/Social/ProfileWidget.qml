import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A player across a row: ProfileWidget { profile: row.profile; playerScore: row.score }
PlayerProfileWidget {
    id: widget

    property bool tappable: false  // else touches go to the row around it

    signal clicked

    Layout.fillWidth: true
    implicitHeight: line.implicitHeight
    onXpAnimationStarted: pulse.restart()

    RowLayout {
        id: line
        anchors.fill: parent
        spacing: Theme.gap

        Avatar { portrait: widget.profile.portrait }
        ColumnLayout {
            LineLabel { objectName: "screenName"; text: widget.screenName }
            ProgressBar {
                id: xpBar
                objectName: "xpBar"
                visible: widget.profile.isMe
                implicitWidth: 0
                implicitHeight: 60
                tone: Theme.go
                value: widget.xpFill
                text: widget.xpText
            }
        }
        Score { text: widget.scoreText }
    }
    GameButton { anchors.fill: parent; visible: widget.tappable; onClicked: widget.clicked() }
    NumberAnimation { id: pulse; target: xpBar; property: "scale"; from: 1.2; to: 1; duration: 500 }
}
