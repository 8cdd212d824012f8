import QtQuick
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

SoundTestDialog {
    id: dialog

    DialogCard {
        title: "Sound Debug"
        closes: dialog

        Note { text: dialog.groupCountLabel }
        Stepper {
            text: dialog.groupLabel
            onPrevious: dialog.PressSheetLeft()
            onNext: dialog.PressSheetRight()
        }
        TextButton { objectName: "playGroupButton"; art: "Icons/Play"; text: "Play group"; onClicked: dialog.PlayGroup() }
        Note { text: "1 Voices / Variations" }
        LabelFace { text: dialog.variationLabel }
        TextButton { objectName: "playVariationButton"; art: "Icons/Play"; text: "Play variation"; tone: Theme.calm; onClicked: dialog.PlayVariation() }
        Note { objectName: "deviceMutedLabel"; text: dialog.deviceMutedLabel }
    }
}
