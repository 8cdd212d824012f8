import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import UI.Kit

// One of a list of texts. The player's choice comes as onActivated(index); tests find the choices as "option0" and on.
T.ComboBox {
    id: box

    Layout.fillWidth: true
    implicitWidth: 620
    implicitHeight: Theme.finger
    leftPadding: 1.5 * Theme.gap
    rightPadding: Theme.finger
    opacity: enabled ? 1 : 0.5

    background: Slip { border { width: Theme.line; color: box.down ? Theme.gold[1] : Theme.wood[1] } }
    contentItem: LineLabel { text: box.displayText }
    indicator: Picture {
        x: box.width - width - Theme.gap
        y: (box.height - height) / 2
        art: "Icons/Back"
        size: 80
        rotation: box.popup.visible ? 90 : -90
    }
    delegate: T.ItemDelegate {
        id: option

        required property int index

        objectName: "option" + index
        width: box.width - 2 * Theme.gap
        height: Theme.finger
        leftPadding: Theme.gap
        background: Slip { visible: option.index === box.currentIndex || option.down; highlighted: true }
        contentItem: LineLabel { text: box.count ? box.textAt(option.index) : "" }
    }
    popup: T.Popup {
        readonly property real pixels: box.Window.window?.sceneScale ?? 1  // it lies outside the scaled scene

        y: box.height + Theme.smallGap
        width: box.width
        height: Math.min(box.count, 5.5) * Theme.finger + 2 * padding
        padding: Theme.smallGap + Theme.line
        rightPadding: Theme.line
        modal: true
        dim: false
        scale: pixels
        transformOrigin: T.Popup.TopLeft

        background: Slip { border { width: Theme.line; color: Theme.ink } }
        contentItem: ScrollingListView {
            model: box.popup.visible ? box.delegateModel : null
            spacing: 0
            reuseItems: false
        }
    }
}
