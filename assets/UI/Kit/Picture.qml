import QtQuick

// A picture of assets/Art, drawn as sharp as its place on the screen asks. It needs a size from where it is used, and a
// new size draws it anew: grow it by scale.
Image {
    property string art  // "Icons/Coin"

    readonly property real pixels: Window.window ? Window.window.sceneScale ?? 1 : 0  // for a unit of the design

    sourceSize: Qt.size(Math.ceil(width * pixels), Math.ceil(height * pixels))
    source: art && pixels ? Theme.picture(art) : ""  // below its size, which comes first then: else it is drawn twice
    fillMode: Image.PreserveAspectFit
}
