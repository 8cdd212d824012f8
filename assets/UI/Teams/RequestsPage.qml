import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

TeamRequestsTab {
    id: page

    ScrollingListView {
        objectName: "applicants"
        anchors { fill: parent; rightMargin: -Theme.gap }
        model: page.applicants
        isLoading: page.isLoading
        emptyText: page.emptyText

        delegate: ListRow {
            id: row

            required property int index
            required property var profile
            required property bool isAccepted
            required property bool isDeclined

            readonly property bool isAnswered: isAccepted || isDeclined

            highlighted: isAccepted
            onClicked: page.OnPendingInviteClicked(index)

            Avatar { portrait: row.profile.portrait }
            ColumnLayout {
                spacing: 0

                LineLabel { text: row.profile.name }
                RowLayout {
                    spacing: Theme.gap

                    StatusMark { text: row.isAccepted ? Loc.alize("guild_approved") : ""; size: Theme.captionSize; color: Theme.go[2] }
                    StatusMark { text: row.isDeclined ? Loc.alize("guild_declined") : ""; size: Theme.captionSize; color: Theme.danger[2] }
                    Detail { text: row.profile.level }
                }
            }
            IconButton { objectName: "declineButton"; visible: !row.isAnswered; art: "Icons/Close"; tone: Theme.danger; onClicked: page.OnCancelClicked(row.index) }
            IconButton { objectName: "acceptButton"; visible: !row.isAnswered; art: "Icons/Check"; tone: Theme.go; onClicked: page.OnAcceptClicked(row.index) }
        }
    }
}
