import QtQuick
import UI.Kit
import Zedoza.Game

SceneBindings {
    id: main

    backgroundCanvas: background
    sceneCanvas: scene
    hudCanvas: hud
    featureBarCanvas: featureBar
    dialogCanvas: dialogs
    adBarCanvas: adBar
    tutorialCanvas: tutorial
    systemCanvas: system
    transitionCanvas: transition
    bootCanvas: boot
    dialogDim: dim

    // In drawing order, lowest first.
    Item {
        id: underAds
        anchors.fill: parent

        Item {
            id: underDialogs
            anchors.fill: parent
            opacity: Sight.isHidden ? 0 : 1

            Item { id: background; anchors.fill: parent }
            Item { id: scene; anchors.fill: parent }
            Item { id: hud; anchors.fill: parent }
            Item { id: featureBar; anchors.fill: parent }
        }
        BackdropBlur { source: underDialogs; isOn: main.blur === SceneBindings.UnderDialogs; isAnimated: main.isBlurAnimated }
        Item {
            id: dialogs
            anchors.fill: parent

            ScreenDim {
                id: dim

                property bool isShown: false

                opacity: isShown ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: Theme.normal } }
            }
        }
    }
    BackdropBlur { source: underAds; isOn: main.blur === SceneBindings.WithDialogs; isAnimated: main.isBlurAnimated }
    Item { id: adBar; objectName: "adBarCanvas"; anchors.fill: parent }
    Item {
        id: tutorial
        anchors.fill: parent

        ClickCatch {}
    }
    Item { id: transition; anchors.fill: parent }
    Item { id: boot; anchors.fill: parent }
    Item { id: system; anchors.fill: parent }
}
