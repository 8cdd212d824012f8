import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

LoadingScreen {
    id: loading

    ScreenDim {}
    ScreenDim {  // a second one, as there may be words beneath; it comes slowly, or a short wait would flash
        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.slow }
    }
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
            text: loading.title
            lit: true
            size: Theme.headingSize
        }
        LabelFace {
            width: parent.width
            text: loading.body
            color: Theme.cream
        }
        LeaveButton { screen: loading; anchors.horizontalCenter: parent.horizontalCenter }
    }
}
