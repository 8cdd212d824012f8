import QtQuick

// A slip of paper on the sheet: behind a row, a tile, a field.
Rectangle {
    property bool highlighted: false

    radius: Theme.smallRadius
    color: highlighted ? Theme.lantern : Theme.sheet
    border { width: highlighted ? Theme.line : 4; color: highlighted ? Theme.gold[1] : Theme.paper[2] }
}
