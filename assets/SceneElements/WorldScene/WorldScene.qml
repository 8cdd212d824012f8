import QtQuick
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

WorldScene {
    id: scene

    PageFrame {
        title: Loc.alize("world_header")
        closes: scene

        header: LabelFace { objectName: "note"; visible: text !== ""; text: scene.note; color: Theme.inkSoft }

        ScrollingListView {
            id: stages
            objectName: "stages"
            model: scene.stages
            spacing: 1.5 * Theme.gap

            delegate: GameButton {
                id: stage

                required property int etid
                required property string name
                required property url background
                required property bool isLocked
                required property bool isComplete
                required property bool isCurrent

                width: stages.cellWidth
                height: 316
                enabled: !isLocked
                scale: pressed ? 0.98 : 1
                onClicked: scene.OnStageSelected(etid)

                StageView {
                    anchors { fill: parent; margins: 3 }  // its line lies around it
                    background: stage.background
                    isLocked: stage.isLocked
                    isComplete: stage.isComplete
                    isCurrent: stage.isCurrent
                }
                Rectangle {
                    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 21 }
                    height: 160
                    radius: 18
                    gradient: Gradient {
                        GradientStop { position: 0; color: "transparent" }
                        GradientStop { position: 1; color: Theme.dim }
                    }
                }
                ValueLabel {
                    anchors { left: parent.left; bottom: parent.bottom; leftMargin: Theme.margin; bottomMargin: 32 }
                    text: stage.name
                    lit: true
                    size: Theme.headingSize
                }
            }
        }
    }
}
