import QtQuick

// Dusk between a dialog and the screen behind it.
Rectangle {
    anchors.fill: parent
    color: Theme.dim
}
