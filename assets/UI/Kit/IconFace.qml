import QtQuick

// A square button that says it all with one picture.
ButtonFace {
    tone: Theme.wood
    textSize: Math.min(width, height) * 0.44
    implicitWidth: Theme.finger
}
