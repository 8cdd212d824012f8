import QtQuick
import QtQuick.Layouts
import UI.Kit

// Five places for a class's stars. With the sixth star the first begins anew in a nobler colour.
Row {
    id: row

    required property int stars
    property real size: 64

    readonly property int places: 5
    readonly property var tiers: ["Bronze", "Silver", "Gold", "Moon"]

    Layout.alignment: Qt.AlignCenter

    Repeater {
        model: row.places

        Picture {
            required property int index
            readonly property int tier: Math.min(Math.floor((row.stars - 1 - index) / row.places), row.tiers.length - 1)

            art: "Hud/Star_" + (row.tiers[tier] ?? "None")
            size: row.size
        }
    }
}
