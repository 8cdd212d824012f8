import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import UI.Kit

// A value between `from` and `to`, 0 and 1 unless said otherwise. A finger's changes come as onMoved.
T.Slider {
    id: slider

    Layout.fillWidth: true
    implicitWidth: 620
    implicitHeight: Theme.finger
    opacity: enabled ? 1 : 0.5

    background: Rectangle {
        y: (slider.height - height) / 2
        width: slider.width
        height: 44
        radius: height / 2
        color: Theme.wood[2]
        border { width: Theme.line; color: Theme.ink }

        Rectangle {
            x: Theme.line
            y: Theme.line
            width: knob.x + knob.width / 2
            height: parent.height - 2 * Theme.line
            radius: height / 2
            color: Theme.gold[1]
        }
    }
    handle: Knob {
        id: knob
        x: slider.visualPosition * (slider.width - width)
        y: (slider.height - height) / 2
    }
}
