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

    Layout.fillWidth: true
    Layout.fillHeight: true
    implicitHeight: column.implicitHeight
    contentHeight: column.height
    interactive: column.implicitHeight + bottomMargin > height + 1
    clip: interactive
    flickableDirection: Flickable.VerticalFlick
    maximumFlickVelocity: Theme.flickSpeed
    flickDeceleration: Theme.flickBraking

    ColumnLayout {
        id: column
        x: Theme.gap
        width: view.width - 2 * Theme.gap
        height: Math.max(implicitHeight, Math.min(view.height, view.greatestHeight))
        spacing: 1.5 * Theme.gap
    }
    ScrollHint { view: view }
}
