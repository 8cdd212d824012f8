import QtQuick
import UI.Kit
import Zedoza.Game

SubscriptionCelebrationSplash {
    ScreenDim {}
    LanternGlow { anchors.centerIn: crest; size: 1240 }
    Picture {
        id: crest
        anchors { centerIn: parent; verticalCenterOffset: -Theme.finger }
        art: "Shop/Club"
        size: 680

        NumberAnimation on scale { from: 0.3; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
    LabelFace {
        anchors { horizontalCenter: parent.horizontalCenter; top: crest.bottom; topMargin: Theme.margin }
        width: Theme.cardWidth
        text: Loc.alize(Loc.IAPLocalizationSheet, "sub_welcome")
        lit: true
        size: Theme.titleSize
    }
    LeafBurst { anchors.centerIn: crest; Component.onCompleted: play() }
}
