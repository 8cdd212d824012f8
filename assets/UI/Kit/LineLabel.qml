import QtQuick
import QtQuick.Layouts

// One line from the left that takes the room there is, shrinks a little and at last ends in dots: a name in a row.
LabelFace {
    Layout.fillWidth: true
    Layout.preferredWidth: 0
    horizontalAlignment: Text.AlignLeft
    wrapMode: Text.NoWrap
    maximumLineCount: 1
    fontSizeMode: Text.HorizontalFit
    minimumPixelSize: Math.max(0.8 * size, Math.min(size, 30))
    elide: Text.ElideRight
}
