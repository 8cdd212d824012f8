import QtQuick
import QtQuick.Layouts

// A picture of assets/Art, drawn as sharp as its place on the screen asks. A new size draws it anew: grow it by scale.
Image {
    property string art  // "Icons/Coin"
    property real size: 96  // of a square one; in a row or column of a layout this counts, not width and height

    readonly property real pixels: Window.window ? Window.window.sceneScale ?? 1 : 0  // for a unit of the design

    width: size
    height: size
    Layout.preferredWidth: size
    Layout.preferredHeight: size
    Layout.alignment: Qt.AlignCenter
    sourceSize: Qt.size(Math.ceil(width * pixels), Math.ceil(height * pixels))
    source: art && pixels ? Theme.picture(art) : ""  // below its size, which comes first then: else it is drawn twice
    fillMode: Image.PreserveAspectFit
}
