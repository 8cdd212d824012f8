import QtQuick
import UI.Kit
import Zedoza.Game

// A world of 1242 x 1500. Its ground goes on beyond that, for screens that see more.
TaskWorldController {
    property alias ground: picture.art

    container: things

    Picture { id: picture; x: -480; y: -600; width: 2202; height: 3200 }
    Item { id: things; anchors.fill: parent }
}
