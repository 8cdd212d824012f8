import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import UI.Kit

// A field to type in. With several lines its text wraps; the enter key always means onAccepted.
T.TextField {
    id: field

    property int lines: 1
    property bool isWrong: false
    // What it shows. Its text lacks the word that a keyboard is still composing, which no button's tap would end.
    readonly property string typed: displayText.slice(0, maximumLength)

    Layout.fillWidth: true
    implicitWidth: 620
    implicitHeight: Math.max(Theme.finger, Math.max(lines * 1.25 * font.pixelSize, contentHeight) + 2 * padding)
    padding: 1.5 * Theme.gap
    font { family: Theme.textFamily; bold: true; pixelSize: Theme.textSize }
    color: Theme.ink
    selectionColor: Theme.glow
    selectedTextColor: Theme.ink
    verticalAlignment: lines > 1 ? TextInput.AlignTop : TextInput.AlignVCenter
    wrapMode: lines > 1 ? TextInput.Wrap : TextInput.NoWrap
    opacity: enabled ? 1 : 0.5
    onVisibleChanged: if (activeFocus && !visible) focus = false  // Qt lets a hidden field go on taking the keys

    cursorDelegate: Rectangle {
        visible: field.cursorVisible
        width: 4
        color: Theme.ink
    }
    background: Slip {
        border { width: Theme.line; color: field.isWrong ? Theme.danger[1] : field.activeFocus ? Theme.gold[1] : Theme.wood[1] }
    }

    LineLabel {
        anchors { fill: parent; margins: field.padding }
        visible: !field.typed
        text: field.placeholderText
        color: Theme.inkSoft
        verticalAlignment: field.verticalAlignment
    }
}
