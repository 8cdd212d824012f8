import QtQuick
import QtQuick.Layouts
import Zedoza.Game

// A picture of assets/Art, drawn as sharp as its place on the screen asks. A new size draws it anew: grow it by scale.
PictureItem {
    property string art  // "Icons/Coin"
    property real size: 96  // of a square one; in a row or column of a layout this counts, not width and height

    width: size
    height: size
    Layout.preferredWidth: size
    Layout.preferredHeight: size
    Layout.alignment: Qt.AlignCenter
    source: art ? Theme.picture(art) : ""
}
