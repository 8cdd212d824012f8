import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

ExperimentOverridesDialog {
    id: dialog

    PageFrame {
        title: "Experiments"
        closes: dialog

        ScrollingListView {
            objectName: "experiments"
            model: dialog.experiments

            delegate: ListRow {
                id: row

                required property string experimentName
                required property int quarvaneValue
                required property int firebaseValue
                required property string overrideValue
                required property string restrictedValue

                tappable: false
                highlighted: overrideValue !== "-"

                ColumnLayout {
                    LineLabel { text: row.experimentName; size: 40 }
                    Readout {
                        objectName: "variants"
                        color: Theme.inkSoft
                        text: `Quarvane: ${row.quarvaneValue}   Firebase: ${row.firebaseValue}\n`
                            + `Restricted: ${row.restrictedValue}   Override: ${row.overrideValue}`
                    }
                }
                ToolButton { objectName: "clear"; Layout.fillWidth: false; enabled: row.highlighted; text: "Clear"; tone: Theme.danger; onClicked: dialog.OnClearClicked(row.experimentName) }
                ToolButton { objectName: "set"; Layout.fillWidth: false; text: "Set"; onClicked: dialog.OnSetClicked(row.experimentName) }
            }
        }

        footer: [
            TextButton { objectName: "clearAllButton"; text: "Clear all"; tone: Theme.danger; onClicked: dialog.OnClearClick() },
            TextButton { objectName: "doneButton"; text: dialog.didChange ? "Save and restart" : "Close"; onClicked: dialog.OnCloseCLicked() }
        ]
    }
}
