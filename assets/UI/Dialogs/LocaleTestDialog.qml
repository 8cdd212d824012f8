import QtQuick
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

LocaleTestDialog {
    id: dialog

    PageFrame {
        title: "Locale Debug"
        closes: dialog

        header: [
            Toggle { objectName: "debugSwitch"; text: "Mask translated texts"; checked: dialog.isDebugMode; onToggled: dialog.ToggleDebugMode() },
            Toggle { objectName: "testModeSwitch"; text: "Browse phrases"; checked: dialog.isTestStringMode; onToggled: dialog.ToggleTestMode() }
        ]

        Readout { objectName: "debugLabel"; visible: !dialog.isTestStringMode; text: dialog.debugLabel; size: Theme.textSize }
        Stepper {
            objectName: "sheets"
            visible: dialog.isTestStringMode
            text: dialog.activeLocSheetName
            onPrevious: dialog.PressSheetLeft()
            onNext: dialog.PressSheetRight()
        }
        Stepper {
            objectName: "keys"
            visible: dialog.isTestStringMode
            text: dialog.activeLocKey
            onPrevious: dialog.PressKeyLeft()
            onNext: dialog.PressKeyRight()
        }
        ListRow {
            visible: dialog.isTestStringMode
            tappable: false

            LabelFace { objectName: "localizedLabel"; text: dialog.localizedLabel }
        }
    }
}
