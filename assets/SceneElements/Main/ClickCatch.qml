import QtQuick
import UI.Kit
import Zedoza.Game

// What the tutorial lays over the screen, and for developers the step it is at.
Item {
    anchors.fill: parent

    HighlightStage {
        id: stage
        anchors.fill: parent
        visible: isCatching || opacity > 0
        opacity: isCatching ? clickCatchOpacity : 0
        color: Theme.dim
        edgeColor: Theme.lantern
        Sight.covers: isCatching && clickCatchOpacity > 0
        textureSize: visible ? Qt.size(width / 2, height / 2) : Qt.size(1, 1)

        Behavior on opacity { enabled: stage.isFading; NumberAnimation { duration: 250 } }
    }
    ValueLabel {
        objectName: "ftueDebugText"
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: SafeArea.top }
        visible: text
        text: stage.debugText
        lit: true
        size: 32
    }
}
