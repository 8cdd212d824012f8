import QtQuick
import QtQuick.Layouts
import Zedoza.Game

// Text as it looks everywhere: ink on paper or, lit, cream with a dark edge on wood and on the board. It is shown as it
// stands, whatever tags are in it, and takes no touches.
Text {
    id: label

    property int size: Theme.textSize
    property bool lit: false
    readonly property bool isTooDarkForInk: Qt.colorEqual(color, Theme.tooHigh) || Qt.colorEqual(color, Theme.tooHighToSpend)
    readonly property color edge: isTooDarkForInk ? Theme.cream : Theme.ink
    property bool display: lit && size >= Theme.headingSize  // any smaller, the letters of that face close up
    // A row shares its width by what its texts need, so there they keep what they get.
    readonly property bool isEven: horizontalAlignment === Text.AlignHCenter && wrapMode !== Text.NoWrap && fontSizeMode === Text.FixedSize && !(parent instanceof RowLayout)
    readonly property real spare: isEven ? EvenLines.Spare(text, textFormat !== Text.PlainText, font, width, maximumLineCount) : 0

    Layout.fillWidth: wrapMode !== Text.NoWrap
    Layout.alignment: Qt.AlignCenter
    textFormat: Text.PlainText
    font.family: display ? Loc.headingFamily() || Theme.displayFamily : Theme.textFamily
    font.bold: !display
    font.pixelSize: size
    font.letterSpacing: lit ? size / 50 : 0
    color: lit ? Theme.cream : Theme.ink
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
    wrapMode: Text.Wrap
    leftPadding: spare / 2
    rightPadding: spare / 2

    // The edge is a ring of copies behind the letters: an outline of their own would eat into them, and Qt 6.4 crashes
    // as it outlines an emoji.
    Repeater {
        id: ring

        readonly property real letterSize: label.fontSizeMode === Text.FixedSize ? label.font.pixelSize : label.fontInfo.pixelSize
        // A ring that only shrank with the letters would be lost in a small window.
        readonly property real pixel: 1 / ((Window.window?.sceneScale ?? 1) * Screen.devicePixelRatio)

        model: !label.lit || !label.text || !label.visible ? 0 : label.size < Theme.headingSize ? 4 : 10

        Text {
            required property int index
            readonly property real angle: 2 * Math.PI * (index + 0.5) / (ring.count || 1)
            readonly property real reach: ring.letterSize * (ring.count > 4 ? 0.04 : 0.055)

            x: (reach + ring.pixel) * Math.cos(angle)
            y: (1.2 * reach + ring.pixel) * Math.sin(angle) + reach / 2
            z: -1
            width: label.width
            height: label.height
            leftPadding: label.leftPadding
            rightPadding: label.rightPadding
            textFormat: label.textFormat
            text: textFormat === Text.PlainText ? label.text : label.text.replace(/<\/?(font|a)\b[^>]*>/g, "")
            // In the size that was found to fit: to look for it in each copy takes a second for a name of many emoji.
            font { family: label.font.family; bold: label.font.bold; pixelSize: ring.letterSize; letterSpacing: label.font.letterSpacing }
            color: label.edge
            horizontalAlignment: label.horizontalAlignment
            verticalAlignment: label.verticalAlignment
            wrapMode: label.wrapMode
            elide: label.elide
            maximumLineCount: label.maximumLineCount
        }
    }
}
