import QtQuick
import UI.Kit

// The small line under a name.
LineLabel {
    size: Theme.captionSize
    color: Theme.inkSoft
}
