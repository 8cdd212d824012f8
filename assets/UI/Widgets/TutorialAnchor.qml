import QtQuick
import UI.Kit
import Zedoza.Game

// Put into a GameButton, it lets a tutorial point at the button and keep it bright, both by its eventButtonID.
UXHighlightableElement {
    id: anchor

    anchors.fill: parent
    highlightKey: (parent as GameButton)?.eventButtonID ?? ""
    dupeIsError: false  // while one screen replaces another, both have theirs

    // A wide button is touched at its end, so that the hand leaves its words free.
    UXGestureElement {
        anchors { centerIn: parent; horizontalCenterOffset: anchor.width > 2 * Theme.finger ? (anchor.width - Theme.finger) / 2 : 0 }
        key: anchor.highlightKey
    }
}
