import QtQuick

// Text as it looks everywhere: ink on paper or, lit, cream with a dark edge on wood and on the board.
Text {
    id: label

    property bool lit: false
    property bool display: lit

    font.family: display ? Theme.displayFamily : Theme.textFamily
    font.bold: !display
    font.pixelSize: Theme.textSize
    color: lit ? Theme.cream : Theme.ink
    style: lit ? Text.Outline : Text.Normal
    styleColor: Theme.ink
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap

    Text {
        visible: label.lit
        z: -1
        width: label.width
        height: label.height
        y: label.font.pixelSize / 14
        text: visible ? label.text : ""
        font: label.font
        color: Theme.ink
        style: Text.Outline
        styleColor: Theme.ink
        horizontalAlignment: label.horizontalAlignment
        verticalAlignment: label.verticalAlignment
        wrapMode: label.wrapMode
        fontSizeMode: label.fontSizeMode
    }
}
