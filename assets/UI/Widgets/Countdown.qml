import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// The time until a moment of the game's clock: "1d 5h" and on the last day "05:03:07", or always as a clock.
Row {
    id: countdown

    property alias endsAt: clock.endsAt  // Unix seconds
    readonly property alias secondsLeft: clock.secondsLeft
    property bool digital: false
    property string key  // of a text around it, with {time}
    property string endedText
    property alias art: picture.art
    property alias lit: label.lit
    property alias size: label.size

    readonly property string time: digital ? Format.Clock(secondsLeft) : Format.TimeLeft(secondsLeft)
    readonly property string text: secondsLeft === 0 && endedText ? endedText : key ? Loc.alize(key, { time }) : time

    signal ended

    Layout.alignment: Qt.AlignCenter
    spacing: Theme.smallGap

    CountdownClock { id: clock; onEnded: countdown.ended() }
    Picture {
        id: picture
        visible: art
        art: "Icons/Clock"
        size: label.height
    }
    ValueLabel {
        id: label
        // The window would draw for a hidden text, too.
        Binding on text { when: countdown.visible; value: countdown.text; restoreMode: Binding.RestoreNone }
    }
}
