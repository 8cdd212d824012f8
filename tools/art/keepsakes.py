"""What brings a player back: the medals of achievements, the daily cards, a letter and a bell."""

from icons import CREAM, PURPLE, RED
from palette import BRASS, INK, LEAF, PAPER, WOOD
from svg import Picture, polar, rounded, star

BLUE = ("#bfeaf7", "#4d9fc4", "#2a5f8c")
NIGHT = ("#6a6cb0", "#3f3c78", "#262048")
PINK = ("#ffe6f0", "#f79ac0", "#c05088")
MEADOW = ("#7fb886", "#44806a", "#264c4c")
FIRE = ("#fff0a0", "#ffab3c", "#e2502c")

# A medal's sign is drawn around (0, 0), up to 46 away.


def key(pic):
    with pic.group("rotate(-40)"):
        pic.path("M-8 -7 L46 -7 L46 20 L36 20 L36 7 L28 7 L28 16 L18 16 L18 7 L-8 7Z", pic.slope(*BRASS), 5)
        pic.circle(-24, 0, 22, pic.ball(*BRASS), 5)
        pic.circle(-24, 0, 8, INK, 0)


def cottage(pic):
    pic.path("M-24 40 C-28 24 -22 10 -20 -2 L20 -2 C22 10 28 24 24 40Z", pic.barrel(*PAPER), 5)
    pic.path("M-42 0 C-40 -28 -18 -40 0 -40 C18 -40 40 -28 42 0 C24 10 -24 10 -42 0Z", pic.ball(*RED), 5)
    for x, y, r in ((-20, -14, 7), (4, -26, 5), (20, -10, 6)):
        pic.circle(x, y, r, CREAM, 0)
    pic.path("M-9 40 L-9 24 A9 9 0 0 1 9 24 L9 40Z", "#ffd667", 4)


def flame(pic):
    pic.circle(0, 6, 56, pic.glow("#ffd071"), 0)
    tongue = "M2 -46 C8 -22 32 -12 32 14 C32 50 -32 50 -32 14 C-32 2 -26 -6 -20 -14 L-14 -4 C-14 -22 -8 -34 2 -46Z"
    pic.path(tongue, pic.slope(*FIRE), 5)
    pic.path("M0 0 C6 12 16 16 14 26 C10 40 -12 40 -14 26 C-14 16 -4 12 0 0Z", "#fffbe0", 0)


def apple(pic):
    pic.stroke("M0 -20 Q0 -34 -6 -42", WOOD[2], 7)
    pic.path("M0 -20 C30 -38 50 -4 32 26 C22 44 8 40 0 37 C-8 40 -22 44 -32 26 C-50 -4 -30 -38 0 -20Z", pic.ball(*RED), 5)
    pic.path("M2 -26 C6 -44 22 -46 32 -42 C28 -28 14 -24 2 -26Z", pic.slope(*LEAF), 4)
    pic.stroke("M-25 -4 Q-24 -13 -16 -15", CREAM, 5, alpha=0.8)


def acorn(pic):
    pic.path("M-27 -6 C-30 24 -12 38 0 45 C12 38 30 24 27 -6Z", pic.ball("#ffe0a0", "#e8a04c", "#a0582c"), 5)
    pic.box(-5, -46, 10, 18, 4, WOOD[2], 4)
    pic.path("M-35 -2 C-36 -42 36 -42 35 -2 Q0 8 -35 -2Z", pic.ball(*WOOD), 5)
    pic.stroke("M-22 -8 L-8 -26 M-4 -4 L12 -24 M16 -6 L24 -16", WOOD[2], 3.5, alpha=0.7)


def envelope(pic):
    with pic.group("rotate(-8)"):
        pic.box(-40, -28, 80, 56, 6, pic.slope("#fffdf4", PAPER[1]), 4)
        pic.stroke("M-36 24 L-10 0 M36 24 L10 0", PAPER[2], 3)
        pic.path("M-38 -26 L38 -26 L0 8Z", pic.slope(*PAPER), 4)
        pic.circle(0, 6, 11, pic.ball(*RED), 3.5)
        pic.polygon(star(0, 6, 5, 6, 2.6), RED[0], 0)


def seedling(pic):
    pic.path("M-30 40 C-24 20 24 20 30 40Z", pic.slope(*WOOD[1:]), 5)
    pic.stroke("M0 26 L0 -6", INK, 12)
    pic.stroke("M0 26 L0 -6", LEAF[1], 5)
    pic.path("M0 2 C-26 8 -42 -8 -42 -26 C-18 -30 -2 -18 0 2Z", pic.ball(*LEAF), 5)
    pic.path("M0 -6 C0 -30 16 -42 38 -40 C40 -16 22 -2 0 -6Z", pic.ball(*LEAF), 5)


def blossom(pic):
    for petal in range(5):
        pic.circle(*polar(0, 2, 25, petal * 72), 19, pic.ball(*PINK), 4.5)
    pic.circle(0, 2, 14, pic.ball(*BRASS), 4.5)


def sun(pic):
    pic.path(rounded(star(0, 0, 10, 50, 32), 4), pic.ball(*FIRE), 4.5)
    pic.circle(0, 0, 24, pic.ball("#fffbe0", "#ffd667", "#f2903a"), 4.5)


def snowflake(pic):
    for color, width in ((INK, 14), ("#f0f8ff", 6)):
        for turn in range(0, 360, 60):
            pic.stroke("M0 0 L0 -42 M-11 -36 L0 -25 L11 -36", color, width, transform=f"rotate({turn})")


MEDALS = {  # the sign, its ground, the ribbon
    "Key": (key, MEADOW, RED),
    "Neighbour": (cottage, BLUE, LEAF),
    "Flame": (flame, NIGHT, RED),
    "Apple": (apple, MEADOW, BLUE),
    "Oak": (acorn, MEADOW, PURPLE),
    "Post": (envelope, BLUE, RED),
    "Seedling": (seedling, BLUE, RED),
    "Spring": (blossom, MEADOW, PURPLE),
    "Summer": (sun, BLUE, PURPLE),
    "Autumn": (apple, NIGHT, PURPLE),
    "Winter": (snowflake, NIGHT, PURPLE),
}


def medal(sign, ground, ribbon):
    pic = Picture(192)
    for turn in (-24, 24):
        tail = "M74 100 L118 100 L118 186 L96 170 L74 186Z"
        pic.path(tail, pic.slope(*ribbon), 5, transform=f"rotate({turn} 96 84)")
    pic.path(rounded(star(96, 84, 14, 82, 70), 7), pic.ball(*BRASS), 5)
    pic.circle(96, 84, 59, pic.ball(*ground), 5)
    with pic.group("translate(96 84)"):
        sign(pic)
    return pic


def card(frame, ground):
    pic = Picture(290, 390)
    pic.box(8, 14, 276, 372, 28, "#120c22", 0, alpha=0.25)
    pic.box(6, 4, 278, 372, 28, pic.slope(*frame))
    pic.box(24, 22, 242, 336, 16, pic.slope(*ground), 4, ink=frame[2])
    return pic


def card_back():
    pic = card(BRASS, NIGHT)
    for x, y, r in ((62, 64, 15), (226, 80, 10), (228, 316, 15), (64, 300, 10), (150, 54, 6), (140, 328, 6)):
        pic.polygon(star(x, y, 4, r, r * 0.36), BRASS[0], 0)
    pic.circle(145, 190, 120, pic.glow("#ffd071", 0.6), 0)
    pic.path(rounded(star(145, 190, 2, 112, 92), 16), "none", 4, ink=BRASS[1])
    with pic.group("translate(145 190) scale(1.3)"):
        acorn(pic)
    return pic


def card_picked():
    pic = card(BRASS, ("#fffdf4", "#ffe9b0"))
    pic.polygon(star(145, 156, 12, 116, 70), "#ffd667", 0, alpha=0.5)
    return pic


def letter():
    pic = Picture(200)
    with pic.group("translate(100 100) scale(2.1)"):
        envelope(pic)
    return pic


def bell():
    pic = Picture(200)
    pic.circle(100, 104, 98, pic.glow("#ffb85a", 0.7), 0)
    pic.circle(100, 26, 13, "none", 7)
    pic.circle(100, 166, 17, pic.ball(*WOOD))
    body = "M100 36 C144 36 148 76 150 108 C152 130 166 136 168 152 Q100 172 32 152 C34 136 48 130 50 108 C52 76 56 36 100 36Z"
    pic.path(body, pic.barrel(*BRASS))
    pic.stroke("M47 130 Q100 146 153 130", BRASS[2], 5)
    for turn in (1, -1):
        with pic.group(f"translate(100 42) scale({turn} 1)"):
            pic.path("M0 0 C14 -18 36 -16 48 -4 C36 12 14 14 0 0Z", pic.slope(*LEAF), 4.5)
    pic.circle(100, 42, 10, pic.ball(*RED), 4.5)
    return pic


def draw(art):
    for name, parts in MEDALS.items():
        medal(*parts).save(art / f"Achievements/{name}.svg")
    card_back().save(art / "DailyBonus/CardBack.svg")
    card((PAPER[1], PAPER[2], WOOD[1]), PAPER[:2]).save(art / "DailyBonus/CardFace.svg")
    card_picked().save(art / "DailyBonus/CardPicked.svg")
    letter().save(art / "Prompts/Letter.svg")
    bell().save(art / "Prompts/Bell.svg")
