import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A banner or a rectangle, at one of nine positions. Answers "clicked".
Rectangle {
    id: banner

    required property int creative
    required property int position
    required property size size
    property string answer

    readonly property var shown: creatives.current
    readonly property real across: [0, 0.5, 1, 0.5, 0, 1, 0, 0.5, 1][position]
    readonly property int row: position / 3

    objectName: "houseBanner"
    x: parent ? across * (parent.width - width) : 0
    y: !parent || row === 0 ? SafeArea.top
        : row === 1 ? (parent.height - height) / 2 : parent.height - height - SafeArea.bottom + SafeArea.bannerHeight
    width: size.width
    height: size.height

    HouseCreatives { id: creatives; turn: banner.creative }
    Rectangle {
        anchors { fill: parent; margins: Theme.line }
        radius: Theme.smallRadius
        color: banner.shown.tone[2]
    }
    RowLayout {
        anchors { fill: parent; leftMargin: Theme.gap; rightMargin: 1.5 * Theme.gap }
        spacing: Theme.gap

        Picture { size: 124; art: banner.shown.art }
        ColumnLayout {
            spacing: 0

            LabelFace { text: banner.shown.name; lit: true; horizontalAlignment: Text.AlignLeft }
            LabelFace { text: banner.shown.pitch; color: Theme.cream; size: Theme.captionSize; horizontalAlignment: Text.AlignLeft }
        }
        ValueLabel { text: Loc.alize("house_ad_label"); color: Theme.lantern; size: Theme.captionSize }
    }
    MouseArea { anchors.fill: parent; onClicked: banner.answer = "clicked" }
}
