import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

DeveloperSettingsDialog {
    id: dialog

    component Tools: GridLayout {
        property alias model: buttons.model

        columns: dialog.width < Theme.pageWidth ? 3 : 4
        rowSpacing: Theme.smallGap
        columnSpacing: Theme.smallGap

        Repeater {
            id: buttons

            DeveloperSettingsButton { onClicked: dialog.OnTap(label) }
        }
    }

    PageFrame {
        title: "Developer"
        closes: dialog

        header: TextField {
            objectName: "argsInputField"
            placeholderText: "Command Args, for the brown buttons"
            onTypedChanged: dialog.args = typed
        }

        Readout { objectName: "debugText"; text: dialog.debugText }
        Heading { text: "Common tools" }
        Tools { model: dialog.commonTools }
        Heading { text: "All tools" }
        Tools { model: dialog.allTools }
    }
}
