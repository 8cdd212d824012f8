import QtQuick
import UI.Kit
import Zedoza.Game

// The hollow before the lanterns are lit.
MainLoadingScreen {
    id: screen

    visible: phase !== MainLoadingScreen.Gone
    opacity: phase === MainLoadingScreen.Loading ? 1 : 0

    Behavior on opacity {
        enabled: screen.opacity > 0  // it comes back at once

        SequentialAnimation {
            NumberAnimation { duration: 1000; easing.type: Theme.moving }
            ScriptAction { script: if (screen.phase === MainLoadingScreen.Leaving) screen.DisableLoadingScreen() }
        }
    }

    Rectangle { anchors.fill: parent; color: Theme.moss[2] }  // the hollow's ground, until its picture is drawn
    Picture {
        anchors.fill: parent
        art: "Board/Hollow"
        fit: PictureItem.Crop
    }
    ScreenDim { color: Theme.shade }
    Fireflies { anchors.fill: parent }
    LanternGlow { anchors.centerIn: logo; width: 1100; height: 1100 }
    Item {
        id: leaves
        anchors.centerIn: logo
        opacity: 0

        Repeater {
            model: 48

            Picture {
                required property int index

                x: Math.cos(index * 2.4) * (330 + 6 * index)
                y: Math.sin(index * 2.4) * (250 + 8 * index)
                size: 56
                rotation: index * 67
                art: "Icons/Leaf_" + index % 3
            }
        }
    }
    Picture {
        id: logo

        property real lift: 0

        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.verticalCenter; bottomMargin: lift - 80 }
        width: 980
        height: width * 0.5
        art: "Icons/Logo"
    }

    // The logo rises into its leaves, and steps back as the game begins.
    ParallelAnimation {
        running: screen.phase === MainLoadingScreen.Loading

        NumberAnimation { target: logo; property: "lift"; to: 200; duration: 700; easing.type: Theme.arriving }
        SequentialAnimation {
            NumberAnimation { target: leaves; property: "opacity"; to: 0; duration: 400 }
            NumberAnimation { target: leaves; property: "opacity"; to: 0.19; duration: 500 }
        }
    }
    ParallelAnimation {
        running: screen.phase === MainLoadingScreen.Leaving

        NumberAnimation { target: logo; property: "lift"; to: 50; duration: 700; easing.type: Theme.arriving }
        NumberAnimation { target: leaves; property: "opacity"; to: 0; duration: 200 }
    }

    Column {
        objectName: "longOperation"
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.verticalCenter; topMargin: 160 }
        width: 860
        spacing: Theme.gap
        visible: opacity > 0
        opacity: screen.isInLongOperation ? 1 : 0

        Behavior on opacity { NumberAnimation { duration: 250 } }

        LabelFace { width: parent.width; text: screen.longOperationTitle; lit: true; size: Theme.headingSize }
        LabelFace { width: parent.width; text: screen.longOperationBody; lit: true }
    }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 300 }
        width: 860
        spacing: Theme.gap

        LabelFace { width: parent.width; text: screen.caption; lit: true; size: Theme.headingSize }
        ProgressBar { width: parent.width; value: screen.progress; text: screen.percent; isUnderWay: true }
        LabelFace { width: parent.width; text: screen.currentTask; color: Theme.cream }
        LabelFace {
            objectName: "adLoadingText"
            width: parent.width
            visible: screen.isAdComing
            text: screen.isAdComing ? Loc.alize("ad_loading_text") : ""
            lit: true
        }
    }
    LabelFace {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.margin + SafeArea.bottom }
        text: screen.version
        color: Theme.cream
        size: Theme.captionSize
    }

    // Unseen, while it fades: else each of the first dialogs would wait for the letters that are new in it.
    Repeater {
        model: screen.phase === MainLoadingScreen.Leaving ? 2 : 0

        ValueLabel {
            required property int index

            visible: false
            display: index === 1
            text: "abcdefghijklmnopqrstuvwxyz ABCDEFGHIJKLMNOPQRSTUVWXYZ 0123456789 .,:!?'%+-/()#$×…"
        }
    }
}
