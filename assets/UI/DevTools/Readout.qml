import QtQuick
import UI.Kit

// Lines of facts.
LabelFace {
    size: Theme.captionSize
    horizontalAlignment: Text.AlignLeft
}
