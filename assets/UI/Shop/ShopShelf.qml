import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// Three tiles to a row; a wide item takes a row of its own.
ShopShelfLayout {
    id: shelf

    Layout.fillWidth: true
    implicitHeight: items.y + items.height
    layoutContainer: items

    WoodBar {
        id: plate
        visible: shelf.heading
        width: parent.width
        height: 112
        grains: 0

        ValueLabel { anchors.centerIn: parent; text: shelf.heading; lit: true; size: Theme.headingSize }
    }
    Flow {
        id: items
        y: shelf.heading ? plate.height + Theme.smallGap : 0
        width: parent.width
        spacing: Theme.smallGap
    }
}
