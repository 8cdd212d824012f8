import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

TowerPresets {
    id: presets

    height: Theme.finger

    RowLayout {
        anchors.fill: parent

        TextButton { objectName: "prevPresetButton"; implicitWidth: Theme.finger; text: "<"; onClicked: presets.PrevTowerPreset() }
        LabelFace { objectName: "leftTowerText"; text: presets.leftTowerText; lit: true }
        LabelFace { text: presets.rightTowerText; lit: true }
        TextButton { objectName: "nextPresetButton"; implicitWidth: Theme.finger; text: ">"; onClicked: presets.NextTowerPreset() }
    }
}
