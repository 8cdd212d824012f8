import QtQuick
import UI.Kit
import Zedoza.Game

TowerView {
    id: tower

    width: 192
    height: 192
    z: pose.isLifted ? 2 : 0  // above the swarm

    onAppeared: drop.restart()
    onLevelChanged: pulse.restart()
    onFired: recoil.restart()
    onMerged: duration => { mergedAnimation.half = duration / 2; mergedAnimation.restart() }
    onMerging: (to, duration) => { mergingAnimation.to = to; mergingAnimation.duration = duration; mergingAnimation.restart() }

    Picture {
        anchors.centerIn: parent
        visible: tower.pose.isSelected && !tower.pose.isLifted
        width: tower.pose.isOnMergeBoard ? 186 : 224
        height: width
        art: tower.pose.isOnMergeBoard ? "Board/Cell_Highlighted" : "Board/Selection"
    }
    Picture {
        anchors.centerIn: parent
        visible: tower.pose.isRangeShown && !tower.pose.isOnMergeBoard
        width: 2 * tower.looks.range
        height: width
        art: visible ? "Board/Range" : ""
    }
    Rectangle {  // its shade, while it hangs in the air
        visible: body.lift > 0
        width: 120
        height: 44
        radius: 22
        x: 36 + 20 * body.lift
        y: 130
        color: Theme.shade
    }

    Item {
        id: body

        property real lift: tower.pose.isLifted ? 1 : 0
        Behavior on lift { NumberAnimation { duration: Theme.quick; easing.type: Theme.arriving } }

        width: parent.width
        height: parent.height
        y: -44 * lift

        Item {
            id: placed
            anchors.fill: parent
            visible: !tower.pose.isOnMergeBoard

            Picture {
                anchors.fill: parent
                source: tower.looks.baseArt
            }
            Picture {
                id: cannon
                anchors.fill: parent
                source: tower.looks.cannonArt
                rotation: tower.cannonAngle
                Behavior on rotation { RotationAnimation { duration: Theme.quick; direction: RotationAnimation.Shortest } }

                Picture {
                    x: (parent.width - width) / 2
                    y: -52
                    width: 104
                    height: width
                    visible: recoil.running
                    scale: (1 - cannon.scale) * 6  // as far as the cannon has recoiled
                    art: "Board/Muzzle"
                }
            }
            Picture {
                x: 142
                y: 136
                width: 54
                height: 54
                source: tower.looks.rankArt
            }
        }
        Picture {
            anchors { fill: parent; margins: 10; bottomMargin: 20 }
            visible: tower.pose.isOnMergeBoard
            source: tower.looks.figureArt
        }
        LabelFace {
            anchors { right: parent.right; rightMargin: tower.pose.isOnMergeBoard ? 14 : 52; bottom: parent.bottom; bottomMargin: 4 }
            text: tower.looks.mergeLevel
            rotation: tower.pose.rotatesMergeLevel && placed.visible ? tower.cannonAngle : 0
            lit: true
            display: true
            size: 44
        }
    }
    Picture {
        id: burst
        anchors.centerIn: parent
        visible: opacity > 0
        width: 300
        height: 300
        opacity: 0
        art: "Board/Glow"
    }

    NumberAnimation {
        id: drop
        target: body
        property: "scale"
        from: 4
        to: 1
        duration: 350
        easing.type: Easing.OutBounce
    }
    SequentialAnimation {
        id: pulse
        NumberAnimation { target: body; property: "scale"; to: 3; duration: 200; easing.type: Easing.OutQuad }
        NumberAnimation { target: body; property: "scale"; to: 1; duration: 200; easing.type: Easing.OutQuad }
    }
    SequentialAnimation {
        id: recoil
        NumberAnimation { target: cannon; property: "scale"; to: 0.84; duration: 40 }
        NumberAnimation { target: cannon; property: "scale"; to: 1; duration: 2 * Theme.quick; easing.type: Theme.arriving }
    }
    SequentialAnimation {
        id: mergedAnimation
        property int half
        ParallelAnimation {  // the glow is bright when nothing is left of the tower
            NumberAnimation { target: body; property: "scale"; to: 0; duration: mergedAnimation.half; easing.type: Easing.OutQuad }
            NumberAnimation { target: burst; property: "scale"; from: 0.3; to: 0.8; duration: mergedAnimation.half }
            NumberAnimation { target: burst; property: "opacity"; from: 0; to: 1; duration: mergedAnimation.half; easing.type: Easing.OutQuad }
        }
        ScriptAction { script: tower.ShowMerged() }
        ParallelAnimation {
            NumberAnimation { target: body; property: "scale"; to: 1; duration: mergedAnimation.half; easing.type: Theme.arriving }
            NumberAnimation { target: burst; property: "scale"; to: 1.2; duration: mergedAnimation.half; easing.type: Easing.OutQuad }
            NumberAnimation { target: burst; property: "opacity"; to: 0; duration: mergedAnimation.half }
        }
    }
    SequentialAnimation {
        id: mergingAnimation
        property point to
        property int duration
        ParallelAnimation {
            NumberAnimation { target: tower; property: "x"; to: mergingAnimation.to.x; duration: mergingAnimation.duration; easing.type: Easing.OutQuad }
            NumberAnimation { target: tower; property: "y"; to: mergingAnimation.to.y; duration: mergingAnimation.duration; easing.type: Easing.OutQuad }
            NumberAnimation { target: body; property: "scale"; to: 0; duration: mergingAnimation.duration; easing.type: Easing.OutQuad }
        }
        ScriptAction { script: tower.Leave() }
    }
}
