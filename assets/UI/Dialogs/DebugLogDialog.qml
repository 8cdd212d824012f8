import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

DebugLogDialog {
    id: dialog

    PageFrame {
        title: "Logs"
        closes: dialog

        header: [
            RowLayout {
                spacing: Theme.gap

                ValueLabel { text: "Keep from level" }
                DropDown {
                    objectName: "maxLogLevel"
                    model: dialog.logLevels
                    currentIndex: dialog.maxLogLevel
                    onActivated: index => dialog.OnLogLevelChosen(index)
                }
            },
            Readout { objectName: "errorMessage"; visible: text; text: dialog.errorMessage; color: Theme.danger[2] },
            Readout { objectName: "logUrlText"; visible: text; text: dialog.logUrlText }
        ]

        ScrollingListView {
            id: list
            objectName: "logs"
            model: dialog.logs
            spacing: 0
            emptyText: "The log is empty."

            delegate: Rectangle {
                id: row

                required property int index
                required property string line

                width: list.cellWidth
                height: label.height + Theme.gap
                color: index % 2 ? Theme.paper[1] : Theme.sheet

                Readout {
                    id: label
                    anchors.centerIn: parent
                    width: parent.width - Theme.gap
                    text: row.line
                    size: 32
                }
            }
        }

        footer: [
            TextButton { objectName: "clearButton"; text: "Clear"; tone: Theme.danger; onClicked: dialog.OnClearLogs() },
            TextButton { objectName: "uploadButton"; enabled: !dialog.isBusy; text: "Upload"; onClicked: dialog.OnUploadLogsClicked() }
        ]
    }
}
