import QtQuick
import Zedoza.Game

SceneTransition {
    id: transition

    Rectangle { anchors.fill: parent; color: transition.color }
}
