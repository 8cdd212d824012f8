import QtQuick
import UI.Kit

// A hollow for a power-up, with the word for it in its lower half.
Picture {
    property alias text: label.text

    size: 144
    art: "Hud/EmptySlot"

    LabelFace {
        id: label
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 }
        width: 150
        lit: true
        wrapMode: Text.WordWrap
        size: 32
    }
}
