import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

LoadingScreen {
    id: screen

    ScreenDim {}
    Column {
        anchors.centerIn: parent
        width: parent.width * 0.8
        spacing: Theme.gap

        LanternGlow {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 520
            height: width

            Picture {
                anchors.centerIn: parent
                width: parent.width * 0.4
                height: width
                art: "Icons/Hammer"
                transformOrigin: Item.BottomRight

                SequentialAnimation on rotation {
                    loops: Animation.Infinite
                    NumberAnimation { from: -24; to: 12; duration: Theme.slow; easing.type: Easing.InBack }
                    NumberAnimation { from: 12; to: -24; duration: Theme.slow; easing.type: Theme.moving }
                }
            }
        }
        LabelFace {
            width: parent.width
            text: screen.title
            lit: true
            size: Theme.headingSize
        }
        LabelFace {
            width: parent.width
            text: screen.body
            color: Theme.cream
        }
        TextButton {
            objectName: "leaveButton"
            anchors.horizontalCenter: parent.horizontalCenter
            opacity: screen.canLeave ? 1 : 0
            visible: opacity > 0
            text: Loc.alize(Loc.Embedded, "buttontext_cancel")
            tone: Theme.calm
            onClicked: screen.Leave()

            Behavior on opacity { NumberAnimation { duration: Theme.normal } }
        }
    }
}
