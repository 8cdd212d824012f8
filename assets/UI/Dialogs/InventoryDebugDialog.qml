import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

InventoryDebugDialog {
    id: dialog

    PageFrame {
        title: "Inventory"
        closes: dialog

        ScrollingListView {
            objectName: "resources"
            model: dialog.resources

            delegate: ListRow {
                id: row

                required property int resourceEtid
                required property string resourceLabel
                required property string regenerateLabel

                tappable: false

                ColumnLayout {
                    spacing: Theme.smallGap

                    RowLayout {
                        spacing: Theme.smallGap

                        ColumnLayout {
                            LineLabel { objectName: "resourceLabel"; text: row.resourceLabel; size: 42 }
                            Readout { visible: text; text: row.regenerateLabel }
                        }
                        ToolButton { objectName: "clear"; Layout.fillWidth: false; text: "Clear"; tone: Theme.danger; onClicked: dialog.OnClearClicked(row.resourceEtid) }
                        ToolButton { objectName: "set"; Layout.fillWidth: false; text: "Set"; onClicked: dialog.OnSetClicked(row.resourceEtid) }
                    }
                    RowLayout {
                        spacing: Theme.smallGap

                        Repeater {
                            model: [-100, -10, -1, 1, 10, 100]

                            ToolButton {
                                required property int modelData

                                objectName: text
                                text: (modelData > 0 ? "+" : "") + modelData
                                tone: Theme.calm
                                onClicked: dialog.OnStepClicked(row.resourceEtid, modelData)
                            }
                        }
                    }
                }
            }
        }
    }
}
