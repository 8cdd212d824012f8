import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Answers the chosen square as "left top side", in the picture's pixels, or "back".
Item {
    id: cropper

    required property url file
    required property bool isOval
    property string answer

    property point focusAt: Qt.point(photo.width / 2, photo.height / 2)
    readonly property real side: Math.max(1, Math.min(photo.width, photo.height) / zoom.value)
    readonly property point corner: Qt.point(Math.max(0, Math.min(photo.width - side, focusAt.x - side / 2)),
                                             Math.max(0, Math.min(photo.height - side, focusAt.y - side / 2)))

    objectName: "imageCropper"
    anchors.fill: parent

    ScreenDim {}
    TouchShield {}
    DialogCard {
        title: Loc.alize("profile_picture_header")

        MouseArea {
            id: frame

            property point last

            objectName: "cropFrame"
            Layout.alignment: Qt.AlignCenter
            implicitWidth: 900
            implicitHeight: 900
            clip: true
            preventStealing: true
            onPressed: last = Qt.point(mouseX, mouseY)
            onPositionChanged: {
                cropper.focusAt = Qt.point(cropper.corner.x + cropper.side / 2 - (mouseX - last.x) / photo.scale,
                                           cropper.corner.y + cropper.side / 2 - (mouseY - last.y) / photo.scale)
                last = Qt.point(mouseX, mouseY)
            }

            Image {
                id: photo
                x: -cropper.corner.x * scale
                y: -cropper.corner.y * scale
                transformOrigin: Item.TopLeft
                scale: frame.width / cropper.side
                source: cropper.file
                cache: false
                mipmap: true
            }
            Rectangle {
                anchors { fill: parent; margins: -border.width }
                visible: cropper.isOval
                radius: width / 2
                color: "transparent"
                border { width: frame.width / 4; color: Theme.dim }
            }
        }
        RowLayout {
            spacing: Theme.gap

            Picture { art: "Icons/Lens" }
            Slider { id: zoom; objectName: "zoomSlider"; from: 1; to: 5 }
        }

        footer: [
            TextButton { objectName: "cancelCropButton"; text: Loc.alize("cancel"); tone: Theme.wood; onClicked: cropper.answer = "back" },
            TextButton {
                objectName: "cropButton"
                text: Loc.alize("desktop_crop_button")
                onClicked: cropper.answer = [cropper.corner.x, cropper.corner.y, cropper.side].map(Math.floor).join(" ")
            }
        ]
    }
}
