import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

DebugFollowersDialog {
    id: dialog

    PageFrame {
        title: "Follows"
        closes: dialog

        header: [
            RowLayout {
                spacing: Theme.gap

                ToolButton { objectName: "followingTab"; text: "Following"; tone: dialog.isFollowingTabActive ? Theme.gold : Theme.wood; onClicked: dialog.OnFollowingTabClicked() }
                ToolButton { objectName: "followerTab"; text: "Followers"; tone: dialog.isFollowingTabActive ? Theme.wood : Theme.gold; onClicked: dialog.OnFollowerTabClicked() }
            },
            LabelFace { objectName: "total"; text: dialog.total }
        ]

        ScrollingListView {
            objectName: "players"
            model: dialog.players

            delegate: ListRow {
                id: row

                required property string playerId
                required property string name
                required property string relation
                required property bool isFollowed

                tappable: false

                ColumnLayout {
                    LineLabel { text: row.name }
                    Readout { text: row.playerId + "\n" + row.relation; color: Theme.inkSoft }
                }
                TextButton { objectName: "unFollowButton"; visible: row.isFollowed; text: "Unfollow"; tone: Theme.danger; onClicked: dialog.OnUnFollowClicked(row.playerId) }
                TextButton { objectName: "followBackButton"; visible: !row.isFollowed; text: "Follow back"; onClicked: dialog.OnFollowBackClicked(row.playerId) }
            }
        }

        footer: TextButton { objectName: "addFollowingButton"; text: "Follow by id"; onClicked: dialog.OnAddFollowingClicked() }
    }
}
