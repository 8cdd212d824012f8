import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets

// A field for a name, with what is wrong with it underneath.
ColumnLayout {
    id: name

    property string originalText  // a property of its own, so that the dialog's other changes leave the typing alone
    property string errorText
    property alias placeholderText: field.placeholderText
    readonly property alias typed: field.typed

    signal accepted

    spacing: Theme.smallGap

    TextField {
        id: field
        objectName: "nameField"
        text: name.originalText
        maximumLength: 100
        isWrong: name.errorText
        onAccepted: name.accepted()
    }
    Note { objectName: "nameError"; text: name.errorText; color: Theme.danger[2] }
}
