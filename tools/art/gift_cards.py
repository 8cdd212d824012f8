"""The gift cards of rewarded play, 96 wide like all icons."""

from icons import CREAM, LINE, PURPLE, RED, save_icons
from palette import BRASS, LEAF, PAPER, WOOD

TEAL = ("#c4f0e4", "#4fb4a0", "#2a6f70")


def ribbon(pic):
    pic.box(26, 18, 11, 60, 0, RED[1], 3)
    pic.box(5, 42, 86, 11, 0, RED[1], 3)
    for side in (-1, 1):
        pic.path(f"M31 47 C{31 + side * 26} 20 {31 + side * 28} 56 31 47Z", pic.ball(*RED), 3)
    pic.circle(31, 47, 5, RED[0], 3)


def book(pic):
    for side in (-1, 1):
        edge = 48 + side * 25
        pic.path(f"M48 36 Q{48 + side * 10} 28 {edge} 31 L{edge} 62 Q{48 + side * 10} 59 48 67Z", CREAM, 3.5)
        for y in (41, 49):
            pic.stroke(f"M{48 + side * 7} {y + 2} L{48 + side * 18} {y}", PAPER[2], 2.5)


def tea(pic):
    pic.circle(66, 52, 8, "none", 3.5)
    pic.path("M26 42 L64 42 C64 60 56 68 45 68 C34 68 26 60 26 42Z", pic.barrel(*PAPER), 3.5)
    for x in (38, 51):
        pic.stroke(f"M{x} 36 Q{x - 4} 32 {x} 30 Q{x + 4} 28 {x} 25", CREAM, 3)


def sprout(pic):
    for side in (-1, 1):
        pic.path(f"M48 52 Q{48 + side * 2} 26 {48 + side * 24} 28 Q{48 + side * 22} 48 48 52Z", pic.ball(*LEAF), 3.5)
    pic.path("M34 52 L62 52 L58 70 L38 70Z", pic.barrel(*WOOD), 3.5)


def heart(pic):
    pic.path("M48 68 C18 48 26 26 40 29 Q46 31 48 37 Q50 31 56 29 C70 26 78 48 48 68Z", CREAM, 3.5)


def card(colors, motif):
    def draw_card(pic):
        pic.box(5, 18, 86, 60, 9, pic.slope(*colors), LINE)
        motif(pic)

    return draw_card


CARDS = {
    "Any": card(BRASS, ribbon),
    "Books": card(PURPLE, book),
    "Tea": card(TEAL, tea),
    "Garden": card(PAPER, sprout),
    "Donation": card(RED, heart),
}


def draw(art):
    save_icons(art / "GiftCards", CARDS, large=("Any",))
