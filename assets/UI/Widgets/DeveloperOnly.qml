import QtQuick
import QtQuick.Layouts
import Zedoza.Game

// The place of a layout of UI/DevTools. A release leaves it empty, and need not even have that layout's types.
Loader {
    required property string layout
    property var host  // what that layout may ask: parent.host
    property bool isWanted: true

    Layout.alignment: Qt.AlignCenter
    active: isWanted && !BuildKind.IsRelease()
    visible: active
    source: active ? Qt.resolvedUrl("../DevTools/" + layout + ".qml") : ""
}
