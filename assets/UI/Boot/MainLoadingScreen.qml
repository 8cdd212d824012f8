import QtQuick
import UI.Kit
import Zedoza.Game

// The hollow before the lanterns are lit.
MainLoadingScreen {
    id: screen

    visible: phase !== MainLoadingScreen.Gone
    opacity: phase === MainLoadingScreen.Loading ? 1 : 0

    Behavior on opacity {
        SequentialAnimation {
            NumberAnimation { duration: 1000; easing.type: Theme.moving }
            ScriptAction { script: screen.DisableLoadingScreen() }
        }
    }

    Rectangle { anchors.fill: parent; color: Theme.night }
    Picture {
        anchors.centerIn: parent
        width: 1242
        height: 2688
        art: "Board/Hollow"
    }
    ScreenDim { color: Theme.shade }
    LanternGlow { anchors.centerIn: logo; width: 1100; height: 1100 }
    Picture {
        id: logo
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.verticalCenter; bottomMargin: 120 }
        width: 980
        height: width * 0.5
        art: "Icons/Logo"
    }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 300 }
        width: 860
        spacing: Theme.gap

        LabelFace { width: parent.width; text: screen.caption; lit: true; size: Theme.headingSize }
        ProgressBar { width: parent.width; value: screen.progress; text: screen.percent }
        LabelFace { width: parent.width; text: screen.currentTask; color: Theme.cream }
    }
    LabelFace {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.margin }
        text: screen.version
        color: Theme.cream
        size: Theme.captionSize
    }
}
