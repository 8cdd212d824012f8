import QtQuick

// Scales what it holds, at the size it is given, to fit the middle of its parent. Waits for pictures from outside.
Item {
    property bool expand: true
    property bool shrink: true
    property bool fillParent: false  // covers the parent instead

    readonly property real fit: parent && width > 0 && height > 0
        ? (fillParent ? Math.max : Math.min)(parent.width / width, parent.height / height) : 1

    anchors.centerIn: parent
    scale: (fit > 1 ? expand : shrink) ? fit : 1
}
