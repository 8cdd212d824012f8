import QtQuick
import QtQuick.Layouts

// One of a page's heavy parts, which are made a frame apart so that no frame waits for all of them.
Loader {
    id: part

    property int turn  // the frames that it waits
    property real waited: 0

    Layout.fillWidth: true
    active: waited >= turn

    // Once made it stays, whatever becomes of its turn.
    FrameAnimation { running: part.waited < Infinity; onTriggered: part.waited += part.active ? Infinity : 1 }
}
