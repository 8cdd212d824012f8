pragma Singleton
import QtQuick

// Every colour, size and time of the interface. Lengths are units of the 1242 x 2688 design.
QtObject {
    // Ink draws outlines and text on paper, cream writes on wood.
    readonly property color ink: "#2a1a30"
    readonly property color inkSoft: "#7a5a58"
    readonly property color cream: "#fff6de"
    readonly property color lantern: "#ffe9b0"
    readonly property color glow: "#ffb85a"
    readonly property color night: "#141b2b"       // the forest beyond the stage's picture
    readonly property color pathEdge: "#803a2038"  // on both sides of the trodden earth
    readonly property color dim: "#c0120c22"
    readonly property color shade: "#59120c22"
    readonly property color gain: "#c9f07a"
    readonly property color loss: "#ff8f7c"
    readonly property color tooHigh: "#c2164a"     // a price that the player can't pay
    readonly property color tooHighToSpend: "#ff0064"  // the same where spending is confirmed
    readonly property color emphasis: "#c2164a"    // the words to act on, on paper
    readonly property color well: "#4b2c33"        // a hollow in the wood
    readonly property color sheet: "#fffdf4"       // a slip of paper on paper

    // Materials, each from light to dark.
    readonly property var wood: ["#c98a55", "#a4643d", "#6b3a2b"]
    readonly property var paper: ["#fff6de", "#f4dfb4", "#d8b47c"]
    readonly property var brass: ["#fff0b4", "#e8ad42", "#935820"]
    readonly property var dusk: ["#a678c8", "#6f4596", "#3a2350"]
    readonly property var moss: ["#a9c56a", "#4f8a6c", "#2c4f4c"]

    // What a button says by its colour, each from light to dark.
    readonly property var go: ["#b9e86a", "#6fb23c", "#38692f"]
    readonly property var gold: ["#ffe07a", "#f3a73a", "#a65522"]
    readonly property var paleGold: ["#fff0c4", "#f8cf96", "#cf9e7c"]  // what the player can't afford yet
    readonly property var calm: ["#9fdcec", "#4d9fc4", "#2a5f8c"]
    readonly property var danger: ["#ffa08c", "#e2574c", "#8f2a3c"]
    readonly property var asleep: ["#cabfb4", "#9c8f8c", "#665a62"]

    // By tower class: Normal, Poison, Freeze, Splash, LongRange, AntiAir.
    readonly property var classColors: ["#f6ae34", "#83c63c", "#74cff2", "#ef5c38", "#9f70ec", "#f26fa6"]

    // By rarity: Common, Rare, Epic, Legendary; each light and dark.
    readonly property var rarities: [["#dfe9c4", "#93b07c"], ["#c4ecf7", "#4d9fc4"], ["#e8d4ff", "#9f70ec"], ["#fff0b4", "#f3a73a"]]

    readonly property string displayFamily: displayFont.name
    readonly property string textFamily: textFont.name
    readonly property int captionSize: 36
    readonly property int textSize: 46
    readonly property int buttonSize: 56
    readonly property int headingSize: 68
    readonly property int titleSize: 88
    readonly property int bannerSize: 140

    readonly property int finger: 144  // the smallest side of anything to be touched
    readonly property int fingerRoll: 10  // pixels, in any window: as far a tap may move before it is a swipe
    readonly property int line: 6
    readonly property int radius: 36
    readonly property int smallRadius: 22
    readonly property int gap: 24
    readonly property int smallGap: 12
    readonly property int margin: 48
    readonly property int cardWidth: 1120
    readonly property int pageWidth: 1500  // a tablet's page is no wider

    readonly property int quick: 110   // ms: a press, a tick
    readonly property int normal: 240  // ms: something comes or goes
    readonly property int slow: 520    // ms: something to watch
    readonly property int flickSpeed: 12000   // units a second, at most
    readonly property int flickBraking: 5000  // less of them each second
    readonly property int arriving: Easing.OutBack
    readonly property int leaving: Easing.InCubic
    readonly property int moving: Easing.InOutQuad

    readonly property FontLoader displayFont: FontLoader { source: "../../Fonts/CherryBomb-Regular.otf" }
    readonly property FontLoader textFont: FontLoader { source: "../../Fonts/Quicksand-Bold.ttf" }

    // The address of a picture in assets/Art: "Icons/Coin".
    function picture(path: string): url {
        return Qt.resolvedUrl("../../Art/" + path + ".svg")
    }
}
