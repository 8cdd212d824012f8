import QtQuick
import QtQuick.Layouts
import UI.Hud
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

DecorationScene {
    id: scene

    worldView: world
    taskListView: tasks
    transitionOverlay: overlay

    Rectangle { anchors.fill: parent; color: Theme.night }
    DesignFrame {
        TaskWorldView { id: world; objectName: "world"; y: 320; width: 1242; height: 1500 }
        Rectangle { id: overlay; x: -600; y: -400; width: 2442; height: 3400; color: Theme.night; opacity: 0 }
        TaskListView {
            id: tasks
            x: Theme.margin
            y: 1850
            width: parent.width - 2 * Theme.margin
            height: 780

            WoodBar { anchors.fill: parent; grains: 0 }
            ScrollingListView {
                objectName: "tasks"
                anchors { fill: parent; margins: 1.5 * Theme.gap; rightMargin: Theme.smallGap }
                model: tasks.rows

                delegate: ListRow {
                    id: row

                    required property int taskEtid
                    required property string name
                    required property string icon
                    required property var price
                    required property bool isCompleted
                    required property int tabs
                    required property int completeTabs
                    required property bool isResting

                    enabled: !isResting
                    onClicked: tasks.OnClicked(taskEtid)

                    Icon { asset: row.icon; size: 180 }
                    ColumnLayout {
                        spacing: Theme.smallGap

                        LabelFace { text: row.name; horizontalAlignment: Text.AlignLeft; color: row.isCompleted ? Theme.inkSoft : Theme.ink }
                        Row {
                            visible: !row.isCompleted
                            spacing: Theme.smallGap

                            Repeater {
                                model: row.tabs

                                Rectangle {
                                    required property int index

                                    width: 84
                                    height: 32
                                    radius: height / 2
                                    color: index < row.completeTabs ? Theme.go[1] : Theme.paper[1]
                                    border { width: 4; color: index < row.completeTabs ? Theme.go[2] : Theme.paper[2] }
                                }
                            }
                        }
                    }
                    PriceButton { objectName: "priceButton"; visible: !row.isCompleted; price: row.price; onClicked: row.clicked() }
                    Picture { visible: row.isCompleted; Layout.rightMargin: Theme.margin; art: "Icons/Check"; size: 120 }
                }
            }
        }
    }
    HudFrame {
        IconButton { objectName: "closeButton"; y: 40; art: "Icons/Back"; tone: Theme.gold; onClicked: scene.OnEscapePressed() }
        CoinHUDLabel { objectName: "coins"; anchors.horizontalCenter: parent.horizontalCenter; y: 70 }
        HudButton {
            objectName: "galleryButton"
            anchors.right: parent.right
            y: 40
            art: "Hud/Gallery"
            caption: Loc.alize("decoration_gallery")
            onClicked: scene.OnGalleryClicked()
        }
        LabelFace { objectName: "worldName"; y: 230; width: parent.width; text: scene.worldName; lit: true; size: Theme.titleSize }
        LabelFace { objectName: "worldReward"; y: 346; width: parent.width; visible: scene.hasOpenTask; text: Loc.alize("decoration_active"); lit: true }
    }
}
