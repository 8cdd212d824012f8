import QtQuick

// Shows, beside a view, that it scrolls and how far it has. What goes on below fades out.
Rectangle {
    id: hint

    required property Flickable view

    parent: view
    x: view.width - width
    y: Math.max(0, Math.min(1, view.visibleArea.yPosition / (1 - view.visibleArea.heightRatio) || 0)) * (view.height - height)
    width: Theme.smallGap
    height: Math.max(Theme.finger / 2, view.visibleArea.heightRatio * view.height)
    visible: view.contentHeight > view.height + 1
    radius: width / 2
    color: Theme.wood[1]
    opacity: view.moving ? 1 : 0.55

    Rectangle {
        parent: hint.view
        y: parent.height - height
        width: parent.width
        height: 50
        visible: hint.visible && !hint.view.atYEnd
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.paper[1], 0) }
            GradientStop { position: 1; color: Theme.paper[1] }
        }
    }
}
