import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

TeamSearchTab {
    id: page

    readonly property var keyboard: Qt.inputMethod

    function search() {
        keyboard.hide()  // as the enter key does
        OnSearchClicked(term.typed)
    }

    ColumnLayout {
        anchors.fill: parent
        spacing: Theme.gap

        RowLayout {
            spacing: Theme.gap

            TextField {
                id: term
                objectName: "searchField"
                maximumLength: 100
                placeholderText: Loc.alize("guild_search_placeholder")
                onAccepted: page.search()
            }
            IconButton { objectName: "searchButton"; art: "Icons/Lens"; tone: Theme.gold; onClicked: page.search() }
        }
        Note { visible: page.showsRecommendations; text: Loc.alize("guild_recommendations") }
        LabelFace { objectName: "searchError"; visible: text; text: page.errorText; color: Theme.danger[2] }
        ScrollingListView {
            objectName: "teams"
            model: page.results
            isLoading: page.isLoading

            delegate: ListRow {
                id: row

                required property int index
                required property string teamName
                required property string emblem
                required property string members
                required property string offer

                onClicked: page.OnTeamClicked(index)

                Emblem { name: row.emblem; size: Theme.finger }
                ColumnLayout {
                    spacing: 0

                    LineLabel { text: row.teamName }
                    Detail { text: row.members }
                }
                StatusMark { text: row.offer === "waiting" ? Loc.alize("guild_waiting") : row.offer === "full" ? Loc.alize("guild_full") : "" }
                TextButton {
                    objectName: "joinButton"
                    visible: row.offer === "join" || row.offer === "ask"
                    implicitWidth: 350
                    text: Loc.alize(row.offer === "ask" ? "guild_ask_to_join" : "guild_join")
                    tone: row.offer === "ask" ? Theme.calm : Theme.go
                    onClicked: page.OnJoinClicked(row.index)
                }
            }
        }
    }
}
