import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// It keeps to the top, clear of the device's keyboard.
FullScreenKeyboardDialog {
    id: dialog

    MouseArea {
        objectName: "underlay"
        anchors.fill: parent
        onClicked: dialog.OnUnderlayClicked()
    }
    WoodBar {
        anchors.horizontalCenter: parent.horizontalCenter
        y: SafeArea.top + 2 * Theme.finger
        width: Theme.cardWidth
        height: entry.height + 2 * Theme.margin
        grains: 0

        NumberAnimation on opacity { from: 0; to: 1; duration: 300 }  // as long as the keyboard takes to rise

        MouseArea { anchors.fill: parent }
        ColumnLayout {
            id: entry
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.margin }
            spacing: Theme.gap

            TextField {
                id: field
                objectName: "textField"
                Layout.maximumHeight: 0.3 * dialog.height - SafeArea.top  // so all of it stays in the upper half
                lines: dialog.isNumberPad ? 1 : 3
                text: dialog.initialText
                inputMethodHints: dialog.isNumberPad ? Qt.ImhDigitsOnly : Qt.ImhNone
                onTextEdited: remove(dialog.FittingEnd(text, cursorPosition), cursorPosition)
                onTypedChanged: dialog.OnTextChanged(typed)
                onAccepted: dialog.OnSubmitClicked()
                onHeightChanged: { autoScroll = false; autoScroll = true }  // it has scrolled a long text for less room
                Component.onCompleted: forceActiveFocus()
            }
            RowLayout {
                IconButton {
                    objectName: "closeButton"
                    art: "Icons/Close"
                    tone: Theme.danger
                    onClicked: dialog.OnCloseButtonClicked()
                }
                Note {
                    lit: true
                    text: dialog.maxLength ? Math.min(field.typed.length, dialog.maxLength) + " / " + dialog.maxLength : ""
                }
                TextButton {
                    objectName: "submitButton"
                    text: Loc.alize(Loc.Embedded, "buttontext_ok")
                    onClicked: dialog.OnSubmitClicked()
                }
            }
        }
    }
}
