import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// The controls stand below the canvas, or beside it once the window is pulled wide.
StageEditorDialog {
    id: dialog

    readonly property bool isWide: width > height
    readonly property real pixels: (Window.window?.sceneScale ?? 1) * Screen.devicePixelRatio  // for a unit of the design

    // One of several, of which the golden one holds.
    component Choice: ToolButton {
        property bool isChosen

        objectName: text
        tone: isChosen ? Theme.gold : Theme.wood
    }
    component Line: RowLayout { spacing: Theme.smallGap }

    canvas: stage

    Rectangle { anchors.fill: parent; color: Theme.night }
    SafeFrame {
        StageCanvas {
            id: stage
            objectName: "canvas"
            width: dialog.isWide ? panel.x : parent.width
            height: dialog.isWide ? parent.height : panel.y
            textureSize: Qt.size(Math.ceil(width * dialog.pixels), Math.ceil(height * dialog.pixels))
            gridLineColor: Qt.alpha(Theme.cream, 0.16)
            middleGridLineColor: Qt.alpha(Theme.cream, 0.6)
            pathLineColor: Qt.alpha(Theme.paper[2], 0.8)
            handlePathNormalColor: Theme.cream
            handleTowerNormalColor: Theme.calm[0]
            handleMBNormalColor: Theme.danger[0]
            handleHoverColor: Theme.go[0]
            handleSelectedColor: Theme.gold[1]
            handleTextColor: Theme.ink
            mergeBoardBkgColor: Theme.wood[0]
            mergeBoardCellColor: Theme.well
            offScreenColor: Qt.alpha(Theme.night, 0.6)
            textFamily: Theme.textFamily
        }
        PaperPanel {
            id: panel
            anchors { right: parent.right; bottom: parent.bottom }
            width: dialog.isWide ? 1242 : parent.width
            height: dialog.isWide ? parent.height : 1150
            radius: 0

            ColumnLayout {
                anchors { left: parent.left; right: parent.right; top: parent.top; margins: 1.5 * Theme.gap }
                spacing: dialog.isWide ? Theme.margin : Theme.smallGap

                Line {
                    IconButton { objectName: "closeButton"; art: "Icons/Back"; tone: Theme.gold; onClicked: dialog.OnEscapePressed() }
                    DropDown {
                        objectName: "stages"
                        implicitWidth: 0
                        model: dialog.stageNames
                        displayText: dialog.stageName
                        onActivated: index => dialog.OnStageChosen(dialog.stageNames[index])
                    }
                    ToolButton { objectName: "newStageButton"; Layout.fillWidth: false; implicitWidth: 200; text: "New stage"; tone: Theme.calm; onClicked: dialog.OnNewStageClicked() }
                    ToolButton { objectName: "saveButton"; Layout.fillWidth: false; implicitWidth: 200; enabled: tools.enabled; text: "Save"; onClicked: dialog.OnSaveClicked() }
                }
                Readout {
                    objectName: "status"
                    Layout.preferredHeight: 130
                    text: dialog.status
                    color: dialog.isTrouble ? Theme.danger[2] : Theme.ink
                    fontSizeMode: Text.Fit
                }
                ColumnLayout {
                    id: tools
                    enabled: dialog.stageName !== ""
                    spacing: parent.spacing

                    Line {
                        Repeater {
                            model: ["Path", "Placements", "Boards", "Background"]

                            Choice {
                                required property int index
                                required property string modelData

                                text: modelData
                                isChosen: dialog.editing === index
                                onClicked: dialog.OnEditingChosen(index)
                            }
                        }
                    }
                    NumberFields {
                        names: ["Grid width", "Grid height", "Offset x", "Offset y"]
                        numbers: dialog.grid
                        onTyped: (index, number) => dialog.OnGridNumberTyped(index, number)
                    }
                    RowLayout {
                        visible: dialog.editing !== StageEditorDialog.Background
                        spacing: Theme.margin

                        Toggle { objectName: "snapSwitch"; text: "Snap"; checked: dialog.snapToGrid; onToggled: isOn => dialog.OnSnapToggled(isOn) }
                        Toggle { objectName: "adjustSwitch"; text: "Move with grid"; checked: dialog.adjustHandlesWithGrid; onToggled: isOn => dialog.OnAdjustToggled(isOn) }
                    }
                    Line {
                        visible: dialog.editing === StageEditorDialog.Path
                        enabled: dialog.hasSegment

                        Choice { text: "Straight"; isChosen: !dialog.isCircle; onClicked: dialog.OnCurveChosen(false, false) }
                        Choice { text: "Arc"; isChosen: dialog.isCircle && !dialog.isFlipped; onClicked: dialog.OnCurveChosen(true, false) }
                        Choice { text: "Flipped arc"; isChosen: dialog.isCircle && dialog.isFlipped; onClicked: dialog.OnCurveChosen(true, true) }
                    }
                    NumberFields {
                        visible: dialog.editing === StageEditorDialog.MergeBoard
                        enabled: dialog.hasSelection
                        names: ["Rows", "Columns", "Cell width", "Cell height"]
                        numbers: dialog.board
                        onTyped: (index, number) => dialog.OnBoardNumberTyped(index, number)
                    }
                    Line {
                        ToolButton { objectName: "insertPointButton"; visible: dialog.editing === StageEditorDialog.Path; enabled: dialog.hasSegment; text: "Insert a point after it"; tone: Theme.calm; onClicked: dialog.OnInsertPointClicked() }
                        ToolButton { objectName: "insertBoardButton"; visible: dialog.editing === StageEditorDialog.MergeBoard; text: "Add a board"; tone: Theme.calm; onClicked: dialog.OnInsertBoardClicked() }
                        ToolButton { objectName: "removeButton"; visible: dialog.editing !== StageEditorDialog.Background; enabled: dialog.hasSelection; text: "Remove"; tone: Theme.danger; onClicked: dialog.OnRemoveClicked() }
                        ToolButton { objectName: "saveGroundButton"; visible: dialog.editing === StageEditorDialog.Background; text: "Save, with this painting as the stage's ground"; onClicked: dialog.OnSaveGroundClicked() }
                    }
                }
            }
        }
    }
}
