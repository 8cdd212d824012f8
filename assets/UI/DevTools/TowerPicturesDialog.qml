import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

TowerPicturesDialog {
    id: dialog

    PageFrame {
        title: "Tower Pictures"
        closes: dialog

        ScrollingListView {
            objectName: "towers"
            model: dialog.towers

            delegate: ListRow {
                id: row

                required property string name
                required property string base
                required property var cannons

                implicitHeight: 300 - Theme.smallGap
                tappable: false

                LineLabel { text: row.name; size: Theme.captionSize }
                AnchorTowerCannons { base: row.base; cannons: row.cannons }
            }
        }
    }
}
