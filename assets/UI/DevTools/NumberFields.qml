import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets

// A row of named numbers. One counts when the enter key is pressed or its field is left.
RowLayout {
    id: row

    property alias names: fields.model
    property var numbers: []

    signal typed(int index, real number)

    spacing: Theme.smallGap

    Repeater {
        id: fields

        TextField {
            id: field

            required property int index
            required property string modelData
            readonly property string shown: Math.round(100 * (row.numbers[index] ?? 0)) / 100

            objectName: modelData
            implicitWidth: 0
            padding: Theme.gap
            topPadding: 2.5 * Theme.gap
            implicitHeight: Theme.finger
            text: shown
            onEditingFinished: {
                if (text.trim() && text !== shown) row.typed(index, Number(text))
                text = Qt.binding(() => shown)
            }

            Note { x: field.padding; y: Theme.smallGap; text: field.modelData; size: 32 }
        }
    }
}
