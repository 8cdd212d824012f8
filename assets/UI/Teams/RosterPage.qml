import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

TeamRosterTab {
    id: page

    ColumnLayout {
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: Theme.margin }
        visible: !page.home.hasTeam
        spacing: Theme.margin

        Row {
            Layout.alignment: Qt.AlignCenter

            Emblem { y: 90; rotation: -12; name: "Acorn"; size: 260 }
            Emblem { name: "Lantern"; size: 360 }
            Emblem { y: 90; rotation: 12; name: "Mushroom"; size: 260 }
        }
        Heading { text: Loc.alize("guild_none_header") }
        LabelFace { text: Loc.alize("guild_none_body") }
        TextButton { objectName: "createTeamButton"; text: Loc.alize("guild_create_header"); onClicked: page.home.CreateTeamClicked() }
    }
    ColumnLayout {
        anchors.fill: parent
        visible: page.home.hasTeam
        spacing: Theme.gap

        RowLayout {
            spacing: Theme.gap

            Emblem { objectName: "myEmblem"; name: page.home.emblem; size: 190 }
            ColumnLayout {
                LineLabel { text: page.home.teamName; size: Theme.buttonSize }
                Detail { objectName: "memberCount"; text: page.home.memberCount }
            }
            TextButton {
                objectName: "infoButton"
                implicitWidth: 260
                text: Loc.alize("guild_info_button")
                tone: Theme.calm
                onClicked: page.home.OnInfoClicked()
            }
        }
        Note { visible: page.canEditAnybody; text: Loc.alize(page.home.isLeader ? "guild_edit_prompt" : "guild_edit_prompt_officer") }
        ScrollingListView {
            objectName: "roster"
            model: page.members
            isLoading: page.isLoading

            delegate: ListRow {
                id: row

                required property int index
                required property var profile
                required property bool isMe
                required property bool isOnline
                required property bool isLeader
                required property string roleText
                required property string level
                required property int progressionScore

                highlighted: isMe
                tappable: profile.isKnown
                onClicked: page.OnTeamMemberClicked(index)

                ValueLabel { Layout.preferredWidth: 64; text: Format.Number(row.index + 1); color: Theme.inkSoft }
                Avatar {
                    portrait: row.profile.portrait
                    isOnline: row.isOnline

                    Picture { x: -16; y: -26; rotation: -28; visible: row.isLeader; art: "Icons/Crown"; size: 68 }
                }
                ColumnLayout {
                    spacing: 0

                    LineLabel { text: row.profile.name }
                    Detail { visible: text; text: row.roleText + (row.roleText && row.level ? " · " : "") + row.level }
                }
                Score { text: row.profile.isKnown || row.isMe ? Format.Number(row.progressionScore) : "" }
            }
        }
    }
}
