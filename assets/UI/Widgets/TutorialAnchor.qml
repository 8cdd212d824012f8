import QtQuick
import Zedoza.Game

// Put into a GameButton, it lets a tutorial point at the button and keep it bright, both by its eventButtonID.
UXHighlightableElement {
    id: anchor

    anchors.fill: parent
    highlightKey: (parent as GameButton)?.eventButtonID ?? ""
    dupeIsError: false  // while one screen replaces another, both have theirs

    UXGestureElement { anchors.centerIn: parent; key: anchor.highlightKey }
}
