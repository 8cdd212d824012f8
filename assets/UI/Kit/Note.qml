import QtQuick

// Small print.
LabelFace {
    size: Theme.captionSize
    color: lit ? Theme.cream : Theme.inkSoft
}
