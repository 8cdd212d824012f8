import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// The board of an event or of a league's group, over a model of Standings.
ScrollingListView {
    id: list

    objectName: "standings"

    delegate: Item {
        id: row

        required property int index
        required property string kind
        required property int place
        required property int score
        required property string name
        required property bool isMine
        required property var profile
        required property string emblem
        required property string prizeIcon
        required property string prizeAmount

        readonly property bool isLine: kind === "promotion" || kind === "demotion"

        width: list.cellWidth
        height: isLine ? 84 : Theme.finger + Theme.gap

        ListRow {
            anchors.fill: parent
            visible: !row.isLine
            tappable: row.profile.isKnown
            highlighted: row.isMine
            onClicked: list.model.OnRowClicked(row.index)

            Place { place: row.place }
            Avatar { visible: row.kind !== "team"; portrait: row.profile.portrait }
            Emblem { visible: row.kind === "team"; name: row.emblem }
            LineLabel { objectName: "name"; text: row.name }
            Item {
                objectName: "prize"
                visible: row.prizeIcon
                implicitWidth: 116
                implicitHeight: 116

                Icon { anchors.fill: parent; asset: row.prizeIcon }
                Rectangle {
                    anchors { right: parent.right; bottom: parent.bottom; margins: -Theme.smallGap }
                    visible: row.prizeAmount
                    width: amount.width + Theme.gap
                    height: 52
                    radius: height / 2
                    color: Theme.ink

                    ValueLabel { id: amount; anchors.centerIn: parent; text: row.prizeAmount; color: Theme.cream; size: 38 }
                }
            }
            ValueLabel {
                objectName: "score"
                Layout.minimumWidth: 150
                horizontalAlignment: Text.AlignRight
                text: Format.Number(row.score)
                size: Theme.buttonSize
            }
        }
        Rectangle {
            id: line

            readonly property bool isUp: row.kind === "promotion"

            anchors { fill: parent; margins: Theme.line }
            visible: row.isLine
            radius: height / 2
            color: isUp ? Theme.go[2] : Theme.danger[2]

            RowLayout {
                anchors.centerIn: parent
                spacing: Theme.gap

                Picture { art: line.isUp ? "Icons/Promotion" : "Icons/Demotion"; size: 60 }
                ValueLabel {
                    text: Loc.alize(line.isUp ? "league_promotion_line" : "league_demotion_line", { count: row.index })
                    color: Theme.cream
                    size: 40
                }
            }
        }
    }
}
