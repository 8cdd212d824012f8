import QtQuick
import QtQuick.Layouts
import UI.DevTools  // so the store's program leaves this out
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

DebugFollowersDialog {
    id: dialog

    PageFrame {
        title: "Follows"
        closes: dialog

        corner: ValueLabel { objectName: "total"; text: "Total: " + dialog.count; lit: true }

        header: TabBar {
            Tab { tabName: "following"; label: "Following"; onClicked: dialog.OnFollowingTabClicked() }
            Tab { tabName: "follower"; label: "Followers"; onClicked: dialog.OnFollowerTabClicked() }
        }

        ScrollingListView {
            objectName: "players"
            visible: dialog.count
            model: dialog.players

            delegate: ListRow {
                id: row

                required property string playerId
                required property var profile
                required property string relation
                required property bool isFollowed

                tappable: false

                Avatar { portrait: row.profile.portrait }
                ColumnLayout {
                    spacing: 0

                    LineLabel { text: row.profile.name }
                    Note { Layout.fillWidth: true; text: row.relation + ", No. " + row.playerId; horizontalAlignment: Text.AlignLeft }
                }
                TextButton { objectName: "unFollowButton"; visible: row.isFollowed; text: "Unfollow"; tone: Theme.wood; onClicked: dialog.OnUnFollowClicked(row.playerId) }
                TextButton { objectName: "followBackButton"; visible: !row.isFollowed; text: "Follow back"; onClicked: dialog.OnFollowBackClicked(row.playerId) }
            }
        }

        ColumnLayout {
            visible: !dialog.count
            Layout.fillWidth: true

            Picture { art: "Hud/Team_Large"; size: 360 }
            LabelFace { text: "Nobody yet" }
        }

        footer: TextButton { objectName: "addFollowingButton"; text: "Follow by id"; onClicked: dialog.OnAddFollowingClicked() }
    }
}
