import QtQuick
import UI.Kit
import UI.Widgets

// A word on how something stands; it swells when it comes or changes.
AnimatedTextLabel {
    beginsOnStart: false
    visible: text
    wrapMode: Text.NoWrap
    color: Theme.inkSoft
    onTextChanged: triggerAnimIfRelevant()
}
