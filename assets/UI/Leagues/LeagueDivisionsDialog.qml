import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

LeagueDivisionsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("league_divisions")
        closes: dialog

        ScrollingListView {
            id: list
            objectName: "divisions"
            Layout.maximumHeight: Math.max(implicitHeight, contentHeight)
            model: dialog.rows

            delegate: Column {
                id: row

                required property int index
                required property string tierId
                required property string name
                required property color tint
                required property string bonus
                required property bool isMine

                width: list.cellWidth
                spacing: Theme.smallGap

                ListRow {
                    tappable: false
                    highlighted: row.isMine

                    Rectangle {
                        implicitWidth: 190
                        implicitHeight: 190
                        radius: Theme.radius
                        color: Qt.alpha(row.tint, 0.45 * row.tint.a)

                        LeagueBadge { anchors.centerIn: parent; tierId: row.tierId; size: 180 }
                    }
                    ColumnLayout {
                        LabelFace { text: row.name; horizontalAlignment: Text.AlignLeft; display: true; size: Theme.buttonSize }
                        LineLabel { objectName: "bonus"; visible: row.bonus; text: Loc.alize("league_bonus", { bonus: row.bonus }); color: Theme.go[2]; size: 40 }
                    }
                    LeagueProfileFrame { tierId: dialog.hasFrames ? row.tierId : ""; profile: row.isMine ? dialog.me : undefined; size: 200 }
                }
                Picture { anchors.horizontalCenter: parent.horizontalCenter; visible: row.index < list.count - 1; art: "Icons/Promotion"; size: 52 }
            }
        }
    }
}
