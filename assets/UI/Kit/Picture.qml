import QtQuick

// A picture of assets/Art, drawn as sharp as its place on the screen asks. Grow it by scale: a new size draws it anew.
Image {
    property string art  // "Icons/Coin"

    source: art ? Theme.picture(art) : ""
    sourceSize: Qt.size(width, height)
    fillMode: Image.PreserveAspectFit
    mipmap: true
}
