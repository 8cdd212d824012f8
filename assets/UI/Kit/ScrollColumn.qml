import QtQuick
import QtQuick.Layouts

// Lines its children up below each other, and scrolls when they are too many. A child that fills the height, such as
// a list, gets what the others leave.
Flickable {
    id: view

    default property alias content: column.data
    property alias spacing: column.spacing
    property alias lines: column
    readonly property real greatestHeight: column.implicitHeight > 0 ? column.Layout.maximumHeight : 0

    // Whoever types sees it, also when the keyboard has just taken half the room.
    function showField() {
        const field = Window.activeFocusItem
        let item = field instanceof TextInput ? field : null
        while (item && item !== column) item = item.parent
        if (!item) return
        const top = field.mapToItem(column, 0, 0).y
        const bottom = Math.min(contentHeight, top + field.height + Theme.margin)  // clear of what fades out
        contentY = Math.min(top, Math.max(contentY, bottom - height))
    }

    Layout.fillWidth: true
    Layout.fillHeight: true
    implicitHeight: column.implicitHeight
    contentHeight: column.height
    interactive: column.implicitHeight + bottomMargin > height + 1
    clip: interactive
    flickableDirection: Flickable.VerticalFlick
    maximumFlickVelocity: Theme.flickSpeed
    flickDeceleration: Theme.flickBraking
    onHeightChanged: showField()
    Window.onActiveFocusItemChanged: showField()

    ColumnLayout {
        id: column
        x: Theme.gap
        width: view.width - 2 * Theme.gap
        height: Math.max(implicitHeight, Math.min(view.height, view.greatestHeight))
        spacing: 1.5 * Theme.gap
    }
    ScrollHint { view: view }
}
