import QtQuick
import QtQuick.Layouts
import UI.Decoration
import UI.Kit
import UI.Widgets
import Zedoza.Game

DecorationGalleryDialog {
    id: dialog

    PageFrame {
        title: Loc.alize("decoration_gallery")
        closes: dialog

        Repeater {
            objectName: "worlds"
            model: dialog.worlds

            ListRow {
                id: row

                required property int worldEtid
                required property string name
                required property string standing
                required property string completedImage
                required property int completeTasks
                required property int totalTasks

                tappable: false
                highlighted: standing === "active"

                Item {
                    implicitWidth: 560
                    implicitHeight: 560 * 1500 / 1242
                    clip: true

                    TaskWorldView {
                        readonly property bool isActive: row.standing === "active"

                        width: 1242
                        height: 1500
                        scale: parent.width / width
                        transformOrigin: Item.TopLeft
                        onIsActiveChanged: if (isActive) SetupPreview(row.worldEtid, false)
                    }
                    Icon {
                        readonly property real pixels: (Window.window?.sceneScale ?? 1) * Screen.devicePixelRatio  // for a unit

                        anchors.fill: parent
                        asset: row.standing === "active" ? "" : row.completedImage
                        layer.enabled: row.standing === "locked"
                        layer.textureSize: Qt.size(width * pixels, height * pixels)
                        layer.effect: Grayscale {}
                    }
                    Rectangle {
                        anchors.fill: parent
                        color: row.standing === "locked" ? Theme.shade : "transparent"
                        border { width: Theme.line; color: Theme.ink }
                    }
                    Picture { anchors.centerIn: parent; visible: row.standing === "locked"; art: "Icons/Lock"; size: 170 }
                }
                ColumnLayout {
                    spacing: Theme.gap

                    Heading { text: row.name; size: Theme.buttonSize }
                    Note { text: Loc.alize("decoration_" + row.standing) }
                    ProgressBar {
                        implicitWidth: 0
                        value: row.totalTasks > 0 ? row.completeTasks / row.totalTasks : 0
                        text: row.completeTasks + "/" + row.totalTasks
                        tone: row.standing === "completed" ? Theme.go : Theme.gold
                    }
                }
            }
        }
    }
}
