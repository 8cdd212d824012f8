import QtQuick
import UI.Kit

// A small menu that is out of sight until it is asked for. Waits for a screen with settings of its own.
PaperPanel {
    function display() { visible = true }
    function hide() { visible = false }

    visible: false
}
