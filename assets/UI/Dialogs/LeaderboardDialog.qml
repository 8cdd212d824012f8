import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

LeaderboardDialog {
    id: dialog

    tabButtons: tabs

    Component {
        id: cell

        ListRow {
            id: row

            required property var profile
            required property var score
            required property int place

            highlighted: profile.isMe
            tappable: profile.isKnown
            onClicked: dialog.OnProfileClicked(profile)

            Place { visible: row.profile.isKnown; place: row.place }
            ProfileWidget { visible: row.profile.isKnown; profile: row.profile; playerScore: row.score }
            LabelFace { visible: !row.profile.isKnown; text: Loc.alize("leaderboard_invite_body") }
            TextButton { objectName: "inviteButton"; visible: !row.profile.isKnown; text: Loc.alize("leaderboard_invite"); onClicked: dialog.OnInviteClicked() }
        }
    }
    PageFrame {
        title: Loc.alize("leaderboard_header")
        closes: dialog

        header: TabBar {
            id: tabs
            initsItself: false

            Tab { tabName: "Global"; label: Loc.alize("leaderboard_global"); contents: everybody }
            Tab { tabName: "Friends"; label: Loc.alize("leaderboard_friends"); contents: friends }
        }

        ScrollingListView {
            id: everybody
            objectName: "everybody"
            model: dialog.globalRows
            delegate: cell
            emptyText: dialog.isGlobalLoaded ? Loc.alize("event_leaderboard_failed") : ""
        }
        Item {
            id: friends

            readonly property bool isConnected: dialog.friendsState === "no_friends"

            Layout.fillWidth: true
            Layout.fillHeight: true
            implicitHeight: everybody.implicitHeight

            ScrollingListView {
                objectName: "friends"
                anchors { fill: parent; rightMargin: -Theme.gap }
                visible: dialog.friendsState === "friends"
                model: dialog.friendRows
                delegate: cell
            }
            ColumnLayout {
                anchors.centerIn: parent
                width: parent.width - 4 * Theme.margin
                visible: friends.isConnected || dialog.friendsState === "not_connected"
                spacing: Theme.margin

                Picture { art: "Hud/Team_Large"; size: 360 }
                LabelFace { text: Loc.alize(friends.isConnected ? "leaderboard_no_friends" : "leaderboard_not_connected") }
                TextButton { objectName: "inviteButton"; visible: friends.isConnected; text: Loc.alize("leaderboard_invite"); onClicked: dialog.OnInviteClicked() }
                TextButton { objectName: "connectButton"; visible: !friends.isConnected; text: Loc.alize("leaderboard_connect"); onClicked: dialog.OnFacebookConnectClicked() }
            }
        }
    }
}
