import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

MatchDebugDialog {
    id: dialog

    PageFrame {
        title: "Match Debug"
        closes: dialog

        ScrollingListView {
            objectName: "matches"
            model: dialog.matchItems
            emptyText: "No matches yet"

            delegate: ListRow {
                id: row

                required property string matchId
                required property string facts
                required property bool canPass
                required property bool canEnd
                required property bool canCancel

                tappable: false

                ColumnLayout {
                    Readout { objectName: "facts"; text: row.facts }
                    RowLayout {
                        spacing: Theme.gap

                        ToolButton { objectName: "passButton"; visible: row.canPass; text: "Pass"; onClicked: dialog.OnPassTurn(row.matchId) }
                        ToolButton { objectName: "finishButton"; visible: row.canEnd; text: "Finish"; onClicked: dialog.OnFinish(row.matchId) }
                        ToolButton { objectName: "concedeButton"; visible: row.canEnd; text: "Concede"; tone: Theme.danger; onClicked: dialog.OnConcede(row.matchId) }
                        ToolButton { objectName: "cancelButton"; visible: row.canCancel; text: "Cancel"; tone: Theme.danger; onClicked: dialog.OnCancel(row.matchId) }
                    }
                }
            }
        }

        footer: [
            TextButton { objectName: "newMatchButton"; text: "New match"; onClicked: dialog.NewMatch() },
            TextButton { objectName: "newBotMatchButton"; text: "New bot match"; onClicked: dialog.NewBotMatch() }
        ]
    }
}
