import QtQuick

// Shows, beside a view, that it scrolls and how far it has.
Rectangle {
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
}
