"""The game's name and its face in the stores."""

from pathlib import Path

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

from enemies import berry
from palette import BRASS, INK, LEAF
from scenery import PINE
from svg import Picture, number

FONT = Path(__file__).resolve().parents[2] / "assets/Fonts/CherryBomb-Regular.otf"


def lettering(text, size, bend):
    """The outline of a word, centred on x = 0, its baseline an arch `bend` high."""
    font = TTFont(FONT)
    glyphs, names = font.getGlyphSet(), font.getBestCmap()
    scale = size / font["head"].unitsPerEm
    letters = [glyphs[names[ord(letter)]] for letter in text]
    half = sum(letter.width for letter in letters) * scale / 2
    x, paths = -half, []
    for letter in letters:
        width = letter.width * scale
        middle = (x + width / 2) / half
        slope = 2 * bend * middle / half
        pen = SVGPathPen(glyphs, number)
        letter.draw(
            TransformPen(pen, (scale, scale * slope, 0, -scale, x, -bend * (1 - middle * middle) - slope * width / 2))
        )
        paths.append(pen.getCommands())
        x += width
    return " ".join(paths)


def word(pic, text, x, y, size, bend):
    d = lettering(text, size, bend)
    with pic.group(f"translate({x} {y})"):
        pic.path(d, INK, 34)
        with pic.group("translate(0 12)"):
            pic.path(d, "#7a3b1f", 20, ink="#7a3b1f")
        pic.path(d, "#fff3c8", 12, ink="#fff3c8")
        pic.path(d, pic.slope("#ffe58a", "#f8a93a", "#dc6a2c"), 0)


def lamp(pic, x, y, size):
    with pic.group(f"translate({x} {y}) scale({size})"):
        pic.circle(0, 40, 128, pic.glow("#ffcf6a", 0.9), 0)
        pic.circle(0, -34, 13, "none", 8)
        pic.path("M-34 0 L34 0 L44 70 L26 92 L-26 92 L-44 70Z", pic.ball("#fffbe0", "#ffd667", "#f2903a"), 8)
        pic.stroke("M-13 2 L-18 90 M13 2 L18 90", "#a85a2a", 5)
        pic.path("M-48 4 L0 -30 L48 4Z", pic.slope(*BRASS), 8)
        pic.box(-32, 86, 64, 14, 6, pic.slope(*BRASS), 7)


def draw_logo(pic):
    pic.ellipse(500, 300, 490, 260, pic.glow("#ffb85a", 0.45), 0)
    for side in (-1, 1):
        for turn in (28, 66, 104):
            with pic.group(f"translate({500 + side * 350} 268) rotate({side * turn})"):
                pic.path("M0 0 C-32 -36 -28 -88 0 -122 C28 -88 32 -36 0 0Z", pic.slope(*LEAF), 8)
                pic.stroke("M0 -16 L0 -92", LEAF[0], 5)
    word(pic, "Gorvin", 500, 252, 222, 40)
    word(pic, "Hollows", 500, 448, 222, 26)
    lamp(pic, 500, 496, 0.85)


def draw_app_icon(pic):
    pic.box(0, 0, 512, 512, 0, pic.slope("#5d4a7c", "#b8677a", "#f2a35e"), 0)
    pic.circle(256, 300, 290, pic.glow("#ffe08a", 0.95), 0)
    for x, height, color in ((30, 330, "#4a3c66"), (128, 230, "#5f4a74"), (396, 240, "#5f4a74"), (486, 340, "#4a3c66")):
        pic.stamp(PINE, color, x, 440, height * 0.6, height)
    pic.path("M-10 420 C120 360 390 360 522 420 L522 522 L-10 522Z", pic.slope("#5f9a78", "#2c5a58"), 0)
    with pic.group("rotate(8 420 90)"):
        lamp(pic, 424, 96, 0.9)
    pic.ellipse(262, 452, 176, 34, "#120c22", 0, alpha=0.4)
    with pic.group("translate(256 462) scale(2.55)"):
        berry(pic)


def draw(art):
    for name, size, picture in (("Logo", (1000, 640), draw_logo), ("AppIcon", (512,), draw_app_icon)):
        pic = Picture(*size)
        picture(pic)
        pic.save(art / f"Icons/{name}.svg")
