import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

LeagueActionsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("league_points_header")
        closes: dialog

        Repeater {
            objectName: "actions"
            model: dialog.rows

            ListRow {
                id: row

                required property string title
                required property string description
                required property string icon
                required property int points

                tappable: false

                Icon { asset: row.icon; size: 150 }
                ColumnLayout {
                    LabelFace { text: row.title; horizontalAlignment: Text.AlignLeft }
                    Note { text: row.description; horizontalAlignment: Text.AlignLeft }
                }
                ValueLabel { text: row.points; display: true; size: Theme.headingSize }
                Picture { art: "Hud/League"; size: 72 }
            }
        }
    }
}
