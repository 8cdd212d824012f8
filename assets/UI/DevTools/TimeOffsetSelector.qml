import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// One part of the clock's offset.
RowLayout {
    id: selector

    required property TimeTestDialog dialog
    required property int part
    required property int outerStep
    property alias unit: unitLabel.text
    readonly property int value: dialog.parts[part] ?? 0

    component StepButton: ToolButton {
        required property int step

        Layout.fillWidth: false
        text: step
        tone: Theme.calm
        onClicked: selector.dialog.OnStep(selector.part, step)
    }

    spacing: Theme.smallGap

    StepButton { objectName: "outerLeft"; step: -selector.outerStep }
    StepButton { objectName: "innerLeft"; step: -1 }
    TextField {
        objectName: selector.objectName + "Input"
        implicitWidth: 0
        text: selector.value
        inputMethodHints: Qt.ImhFormattedNumbersOnly
        onTextEdited: {
            selector.dialog.OnTyped(selector.part, text)
            text = Qt.binding(() => selector.value)
        }

        Note {
            id: unitLabel
            anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        }
    }
    StepButton { objectName: "innerRight"; step: 1 }
    StepButton { objectName: "outerRight"; step: selector.outerStep }
}
