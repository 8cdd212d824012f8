import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

TimeTestDialog {
    id: clock

    DialogCard {
        title: "Time Override"
        closes: clock

        GridLayout {
            objectName: "clocks"
            columns: 2
            rowSpacing: Theme.gap

            Repeater {
                model: 4

                Readout {
                    required property int index

                    Layout.preferredWidth: 1
                    text: clock.clocks[index] ?? ""
                }
            }
        }
        LabelFace { objectName: "timeOffset"; text: clock.timeOffset; size: Theme.buttonSize }
        TimeOffsetSelector { objectName: "days"; dialog: clock; part: 0; unit: "d"; outerStep: 7 }
        TimeOffsetSelector { objectName: "hours"; dialog: clock; part: 1; unit: "h"; outerStep: 6 }
        TimeOffsetSelector { objectName: "minutes"; dialog: clock; part: 2; unit: "min"; outerStep: 15 }
        TimeOffsetSelector { objectName: "seconds"; dialog: clock; part: 3; unit: "s"; outerStep: 15 }

        footer: TextButton { objectName: "resetOffsetButton"; text: "Reset"; tone: Theme.gold; onClicked: clock.PressResetOffsetButton() }
    }
}
