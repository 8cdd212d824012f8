import QtQuick

// Names a section of a page.
LabelFace {
    size: Theme.headingSize
    color: lit ? Theme.cream : Theme.wood[2]
}
