import QtQuick
import QtQuick.Layouts

// One line from the left that takes the room there is, and ends in dots where that is too little: a name in a row.
LabelFace {
    Layout.fillWidth: true
    Layout.preferredWidth: 0
    horizontalAlignment: Text.AlignLeft
    wrapMode: Text.NoWrap
    maximumLineCount: 1
    elide: Text.ElideRight
}
