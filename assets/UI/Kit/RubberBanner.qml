import QtQuick

// A ribbon that stretches open when it is made, and fades for good. Times are ms. Waits for a moment to praise.
Item {
    id: banner

    property Item containingGroup: banner  // what fades
    property int introSpeed: 400
    property int fadeDelay: 1000
    property int fadeSpeed: 250
    property var tone: Theme.danger

    property real opened: 0

    implicitWidth: Theme.cardWidth
    implicitHeight: Theme.finger

    NumberAnimation on opened { to: 1; duration: banner.introSpeed; easing.type: Easing.OutBack }
    SequentialAnimation {
        running: true

        Wait { duration: banner.fadeDelay }
        NumberAnimation { target: banner.containingGroup; property: "opacity"; to: 0; duration: banner.fadeSpeed }
    }
    Rectangle {
        anchors.centerIn: parent
        width: 10 + banner.opened * (banner.width - 10)
        height: banner.height
        radius: Theme.smallRadius
        color: banner.tone[1]
        border { width: Theme.line; color: Theme.ink }
    }
}
