"""The scratch card, the ladder's mark, and the poster of the sandbox's cross-promotion."""

from random import Random

from icons import CREAM, LINE
from palette import BRASS, LEAF, PAPER, WARM, WOOD
from portraits import fox, hedgehog, mouse, owl, toad
from scenery import PINE
from svg import Picture, star, trace
from worlds.parts import BLUE, HONEY, PINK, RED, hang, paper_lantern, rod
from worlds.pond import ripple

FOIL = ("#d9c8ff", "#9f70ec", "#5836a8")


def foil(pic):
    pic.box(0, 0, 900, 900, 30, pic.slope(FOIL[1], FOIL[0], FOIL[1], FOIL[2], angle=(0, 0, 1, 1)), 0)
    for row in range(7):
        for column in range(7 - row % 2):
            x, y = 75 + 125 * column + 62 * (row % 2), 75 + 125 * row
            pic.polygon(star(x, y, 4, 26, 9), CREAM, 0, alpha=0.4)
    pic.circle(450, 450, 330, pic.glow("#ffe9b0", 0.9), 0)
    pic.circle(450, 450, 180, pic.ball(*BRASS), 12)
    pic.circle(450, 450, 146, "none", 6, ink=BRASS[2])
    pic.polygon(star(450, 456, 5, 118, 54), CREAM, 10)


def claimed(pic):
    pic.circle(48, 48, 42, pic.ball(*LEAF), LINE)
    pic.stroke("M29 50 L43 64 L68 34", CREAM, 11)


WIDE, HIGH, SHORE = 928, 578, 330  # the poster, and where its lake begins
RIM = "M82 280 C136 376 250 402 380 402 C510 402 622 376 678 274"
FARES = ((hedgehog, 306, 340, 0.52), (owl, 604, 306, 0.5), (mouse, 510, 340, 0.5), (fox, 410, 348, 0.54))


def lake(pic, dice):
    """The moon is about to set."""
    pic.box(0, 0, WIDE, SHORE + 20, 0, pic.slope("#1c1c48", "#3c2f6c", "#8c5088", "#f09a88"), 0)
    for _ in range(46):
        pic.circle(dice.randint(10, WIDE - 10), dice.randint(8, 190), dice.choice((1.5, 2, 3)), WARM, 0, alpha=0.7)
    pic.circle(800, 170, 230, pic.glow("#ffe0b8", 0.8), 0)
    pic.circle(800, 170, 76, pic.ball("#fffdf0", "#fff0c8", "#f4c8a8"), 0)
    for x, y, r in ((774, 152, 13), (826, 192, 18), (816, 136, 8)):
        pic.circle(x, y, r, "#ecc0a4", 0, alpha=0.6)
    for foot, step, color in ((SHORE - 24, 58, "#74508c"), (SHORE, 70, "#43346c")):
        for x in range(-20, WIDE + step, step):
            pic.stamp(PINE, color, x, foot, step * 1.25, dice.uniform(70, 140))
        pic.box(0, foot - 1, WIDE, 30, 0, color, 0)
    pic.box(0, SHORE, WIDE, HIGH - SHORE, 0, pic.slope("#a0648c", "#4c4c90", "#1e2c60"), 0)
    for y in range(SHORE + 12, HIGH, 20):
        half = dice.uniform(20, 66)
        pic.stroke(trace("M", 800 - half + dice.uniform(-14, 14), y, "h", 2 * half), "#ffe9c8", 6, alpha=0.5)
    for _ in range(26):
        pic.stroke(trace("M", dice.uniform(0, WIDE), dice.uniform(SHORE + 20, HIGH), "h", dice.uniform(24, 60)), "#d8c8f4", 4, alpha=0.25)


def ferryman(pic):
    with pic.group("translate(188 290) scale(0.62) translate(-128 -128)"):
        toad(pic)
        pic.path("M82 56 C52 -4 204 -4 174 56 Q128 74 82 56Z", pic.ball(*BLUE), 8)
        pic.path("M80 48 Q128 70 176 48 L180 66 Q128 90 76 66Z", pic.slope(*PAPER), 8)
        pic.circle(128, 32, 11, pic.ball(*BRASS), 6)


def ferry(pic):
    pic.ellipse(380, 500, 380, 76, pic.glow("#ffb85a", 0.9), 0)
    ripple(pic, 380, 474, 312)
    pic.path(RIM + "C610 350 510 366 380 366 C250 366 150 350 82 280Z", WOOD[2])
    rod(pic, "M380 390 V56", WOOD[1], 12)
    pic.path("M386 34 Q424 26 470 52 Q424 60 386 76Z", pic.slope(*RED), 5)
    for end, colors in (((82, 280), (HONEY, PINK)), ((678, 274), (BLUE, RED))):
        for (x, y), color in zip(hang(pic, (380, 84), end, 16, 4), colors):
            paper_lantern(pic, round(x), round(y) + 34, 24, color)
    rod(pic, "M164 336 Q116 326 102 270", LEAF[1], 17)
    ferryman(pic)
    for fare, x, y, size in FARES:
        with pic.group(f"translate({x} {y}) scale({size}) translate(-128 -128)"):
            fare(pic)
    pic.path(RIM + "C672 392 620 482 540 494 H222 C140 482 92 396 82 280Z", pic.slope(*RED))
    pic.stroke("M108 372 C170 432 270 448 380 448 C490 448 590 432 650 370", PAPER[0], 9)
    rod(pic, RIM, WOOD[0], 11)
    rod(pic, "M678 274 C690 214 740 204 752 232", WOOD[0], 11)
    paper_lantern(pic, 752, 278, 30)
    rod(pic, "M128 130 L44 520", WOOD[0], 8)
    pic.circle(98, 264, 15, pic.ball(*LEAF), 5)


def poster():
    pic, dice = Picture(WIDE, HIGH), Random(4)
    lake(pic, dice)
    ferry(pic)
    for x, y, r, color in ((664, 536, 20, HONEY), (190, 556, 17, PINK), (880, 372, 10, HONEY), (30, 392, 12, HONEY)):
        pic.ellipse(x, y + r, r * 2.6, r * 1.1, pic.glow("#ffd071", 0.8), 0)
        pic.ellipse(x, y, r * 1.4, r * 0.44, pic.slope(*WOOD), 4)
        paper_lantern(pic, x, y - r * 1.2, r, color)
    return pic


def draw(art):
    for name, size, draw_picture in (("Foil", 900, foil), ("Claimed", 96, claimed)):
        pic = Picture(size)
        draw_picture(pic)
        pic.save(art / f"Promotions/{name}.svg")
    poster().save_for_the_web(art / "Promotions/LanternFerry.png", WIDE)
