import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// Its children are pages, of which one shows at a time; dots and arrows stand below.
Carousel {
    id: carousel

    default property alias pages: stageItem.data
    property bool hasButtons: true

    Layout.fillWidth: true
    implicitHeight: 6 * Theme.finger
    stage: stageItem

    MouseArea { anchors.fill: parent; onPressedChanged: pressed ? carousel.OnPointerDown() : carousel.OnPointerUp() }
    SwipeHandler {
        onActiveChanged: active ? carousel.OnPointerDown() : carousel.OnPointerUp()
        onMoved: distance => carousel.OnSwipeOverlayDrag(distance)
    }
    Item {
        id: stageItem
        anchors { fill: parent; bottomMargin: steps.height + Theme.gap }
        clip: true
    }
    Item {
        id: steps
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: carousel.count < 2 ? 0 : carousel.hasButtons ? Theme.finger : Theme.margin
        visible: height > 0

        IconButton {
            objectName: "backButton"
            visible: carousel.hasButtons && carousel.canGoBack
            art: "Icons/Back"
            onClicked: carousel.OnBackClicked()
        }
        Row {
            anchors.centerIn: parent
            spacing: Theme.gap

            Repeater {
                model: carousel.count

                Rectangle {
                    required property int index

                    width: 1.5 * Theme.gap
                    height: width
                    radius: width / 2
                    color: index === carousel.activeIndex ? Theme.gold[1] : Theme.paper[2]
                    border { width: index === carousel.activeIndex ? Theme.line : 0; color: Theme.ink }
                }
            }
        }
        IconButton {
            objectName: "forwardButton"
            anchors.right: parent.right
            visible: carousel.hasButtons && carousel.canGoForward
            art: "Icons/Back"
            transform: Scale { origin.x: Theme.finger / 2; xScale: -1 }
            onClicked: carousel.OnForwardClicked()
        }
    }
}
