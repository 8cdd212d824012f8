import QtQuick
import Zedoza.Game

SceneBindings {
    backgroundCanvas: background
    sceneCanvas: scene
    hudCanvas: hud
    featureBarCanvas: featureBar
    dialogCanvas: dialogs
    adBarCanvas: adBar
    tutorialCanvas: tutorial
    systemCanvas: system
    transitionCanvas: transition

    // In drawing order, lowest first.
    Item { id: background; anchors.fill: parent }
    Item { id: scene; anchors.fill: parent }
    Item { id: hud; anchors.fill: parent }
    Item { id: featureBar; anchors.fill: parent }
    Item { id: dialogs; anchors.fill: parent }
    Item { id: adBar; anchors.fill: parent }
    Item { id: tutorial; anchors.fill: parent }
    Item { id: system; anchors.fill: parent }
    Item { id: transition; anchors.fill: parent }
}
