import QtQuick
import Zedoza.Game

// A tower with each of its cannons, side by side. A base and its cannon share their middle.
Row {
    id: row

    required property string base
    required property var cannons

    spacing: 8

    Repeater {
        model: row.cannons

        Item {
            required property string modelData

            width: 192
            height: width

            Icon { anchors.fill: parent; asset: row.base }
            Icon { anchors.fill: parent; asset: parent.modelData }
        }
    }
}
