import QtQuick

// Names a section of a page.
LabelFace {
    size: Theme.headingSize
    display: true
}
