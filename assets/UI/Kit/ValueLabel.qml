import QtQuick

// A number or a word that is never broken or cut, and takes only the room it needs.
LabelFace {
    wrapMode: Text.NoWrap
}
