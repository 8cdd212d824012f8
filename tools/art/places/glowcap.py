"""A cavern under the roots: no sky, and no lanterns. Its mushrooms shine by themselves."""

from math import cos, pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import BRASS, INK, IVORY, WARM
from scenery import pool, stones, uneven
from stages import LEFT, RIGHT, Mood
from svg import blob, number, polar, trace

CAP = "M-1 0 C-1.04 -1.04 1.04 -1.04 1 0 Q0.5 0.2 0 0.2 Q-0.5 0.2 -1 0Z"
TOADSTOOL = "M-0.08 0 L-0.06 -0.3 L-0.5 -0.26 C-0.46 -0.68 0.46 -0.68 0.5 -0.26 L0.06 -0.3 L0.1 0Z"
SPROUT = "M-0.2 0.1 L-0.12 -0.6 L-1 -0.5 C-0.9 -1.5 0.9 -1.5 1 -0.5 L0.12 -0.6 L0.24 0.1Z"
PIT = "M0 -1 L0.87 -0.5 L0.87 0.5 L0 1 L-0.87 0.5 L-0.87 -0.5Z"  # of a morel
TEAL = ("#143844", "#1c5660", "#2c8084", "#8cecd0")
VIOLET = ("#282450", "#443474", "#6a50a8", "#d0b0ff")
BLUE = ("#1c2c54", "#28487c", "#3c6cac", "#a4d8ff")


def glowcap(pic, dice, x, y, size, tone):
    """As tall as a tree, and brightest under its cap."""
    shade, dark, middle, light = tone
    x, top, wide, height = round(x), round(y - size * 0.64), size * 1.1, size * dice.uniform(0.95, 1.35)
    pic.ellipse(x + size * 0.2, y - size * 0.04, size * 0.86, size * 0.34, "#0b1626", 0, alpha=0.38)
    pic.stamp(
        "M-0.28 0 Q-0.12 -0.4 -0.2 -0.7 H0.2 Q0.14 -0.4 0.32 0 Q0 0.1 -0.28 0Z",
        pic.slope(light, middle, shade),
        x,
        y,
        size,
    )
    pic.ellipse(x, top + size * 0.08, wide * 0.9, size * 0.2, light, 0, alpha=0.8)
    for dx, dy, part, color in ((0, 0, 1, dark), (-0.06, -0.08, 0.8, middle)):
        pic.stamp(CAP, color, x + dx * wide, top + dy * height, part * wide, part * height)
    for dx, dy, r in ((-0.4, -0.42, 0.13), (0.02, -0.24, 0.1), (0.36, -0.36, 0.08), (-0.04, -0.6, 0.08)):
        pic.ellipse(x + dx * size, top + dy * height, r * size, r * size * 0.8, light, 0, alpha=0.7)


def glow_worms(pic, dice):
    """They hang from the cave's roof, a bead of light on each thread."""
    for x in range(LEFT + 20, RIGHT, 62):
        x, end = x + dice.randint(-22, 22), dice.randint(60, 250)
        pic.box(x - 1, 0, 2, end, 0, "#8cf0e0", 0, alpha=0.3)
        pic.circle(x, end, 22, pic.glow("#8cfff0", 0.8), 0)
        pic.circle(x, end, 4, "#f0fffa", 0)


def flagstones(pic, dice):
    """The cave's floor, worn smooth, with moss that shines between."""
    for _ in range(64):
        x, y, r = dice.randint(LEFT, RIGHT), dice.randint(470, 2500), dice.uniform(50, 120)
        pic.path(blob(x, y, uneven(dice, r, 7, 0.16), 0.5), dice.choice(("#5c8ca4", "#18304c")), 0, alpha=0.16)
    for x, y, r, color in (
        (300, 560, 260, "#a47cf0"),
        (1000, 1300, 330, "#a47cf0"),
        (220, 1500, 330, "#5cf0d8"),
        (1010, 760, 300, "#5cf0d8"),
    ):
        pic.ellipse(x, y, r, r * 0.6, pic.glow(color, 0.36), 0)


def toadstools(pic, dice, x, y):
    tone = dice.choice((TEAL, VIOLET))
    pic.ellipse(x + 10, y - 20, 130, 96, pic.glow(tone[3], 0.5), 0)
    for dx, dy, size in ((-24, 0, 24), (42, 6, 20), (10, 20, 32)):
        glowcap(pic, dice, x + dx, y + dy, size, (tone[1], tone[2], tone[3], "#ffffff"))


def spring(pic, dice, x, y):
    pic.ellipse(x, y, 130, 90, pic.glow("#5cf0e0", 0.45), 0)
    pool(pic, dice, x, y, 62, ("#2c8c9c", "#a4fff0"))


def lamp(pic, x, y):
    """A bell on a bent stalk, the brightest of them."""
    pic.ellipse(x, y + 10, 330, 250, pic.glow("#6cf4dc", 0.5), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(8, 2, 34, 10, "#0b1220", 0, alpha=0.45)
        pic.path(
            "M-14 2 C-4 -50 -14 -110 -4 -154 C4 -192 36 -196 46 -164 L34 -158 C28 -174 16 -172 12 -150 C6 -110 14 -50 14 2Z",
            pic.slope("#d8fff4", "#5cb4b4", "#2c5c74"),
            4,
        )
        pic.circle(40, -120, 100, pic.glow("#a4fff0", 0.9), 0)
        pic.circle(40, -98, 10, "#ffffff", 4)
        pic.path(
            "M40 -174 C76 -172 74 -128 90 -104 Q64 -112 40 -100 Q16 -112 -10 -104 C6 -128 4 -172 40 -174Z",
            pic.ball("#ffffff", "#a0fce4", "#2ca8a4"),
            5,
        )


def giants(pic, dice):
    for x, y, size, tone in ((260, 500, 84, BLUE), (900, 560, 124, VIOLET), (360, 630, 136, TEAL), (990, 650, 84, TEAL)):
        pic.ellipse(x, y, size * 1.7, size * 0.8, pic.glow(tone[3], 0.4), 0)
        glowcap(pic, dice, x, y, size, tone)


MOOD = Mood(
    name="Glowcap",
    stages=("glowcap_caves",),
    sky=("#0e1430", "#1c4660", "#5cf0d8"),
    ridges=("#3c94a0", "#28647c", "#1c4058"),
    floor=("#2c5870", "#284e68", "#24405c", "#182444"),
    patches=("#5cb0b4", "#182848"),
    grass=("#58b8ac", "#8c78d0", "#1c3450"),
    flowers=("#b4ffe4", "#ecd4ff", "#ffd0e6"),
    trees=(TEAL, VIOLET, BLUE),
    earth=("#a88eb2", "#b49abe", "#9880a6", "#846c94", "#d0bcd8", "#7cc4bc"),
    finds=(toadstools, spring, toadstools, stones("#2c4860", "#5c8c94")),
    motes="#8cffe8",
    tree=glowcap,
    has_bushes=False,
    horizon=TOADSTOOL,
    tuft=SPROUT,
    lamp=lamp,
    backdrop=glow_worms,
    underfoot=flagstones,
    landmarks=giants,
)


def sporeling(pic, frame):
    """A puffball on two feet. One is nothing; they come in dozens."""
    swing = sin(frame * pi / 2)
    wide = 1 + 0.05 * cos(frame * pi)
    skin = ("#fffdf0", "#f8e4a8", "#c48c68")
    pic.shadow(74, 126, 38, 10)
    feet(pic, 72, 122, 17, swing, ("#ffb48c", "#e8744c", "#94403c"), 0.76)
    with pic.group(f"translate(72 {number(120 - abs(swing) * 8)}) scale({wide:.2f} {2 - wide:.2f})"):
        for x, y, r in ((-9, -90, 6), (11, -98, 4)):
            pic.circle(x + swing * 6, y, r, "#b4ffe4", 3)
        pic.path(
            "M0 -74 C28 -74 44 -54 44 -34 C44 -10 26 1 0 1 C-26 1 -44 -10 -44 -34 C-44 -54 -28 -74 0 -74Z",
            pic.ball(*skin),
        )
        pic.ellipse(0, -71, 13, 5, "#7a4450", 5)
        for x, y, r in ((-27, -56, 4), (16, -58, 4), (31, -50, 3), (37, -32, 3), (-37, -38, 3)):
            pic.circle(x, y, r, "#3fbcb0", 0)
        with pic.front():
            eyes(pic, 0, -38, 16, 11)
            cheeks(pic, 0, -22, 28, 7)
            pic.ellipse(0, -18, 4, 5, INK, 0)


def grandmother_morel(pic, frame):
    """An old morel with her knitting. The sporelings are all hers."""
    swing = sin(frame * pi / 2)
    cap, shawl = ("#ffdc9c", "#c48a54", "#70404c"), ("#d8b8ff", "#8c60d0", "#452c74")
    pic.shadow(198, 350, 128, 27, 0.42)
    feet(pic, 192, 342, 50, swing, ("#a4f4dc", "#3fa8a4", "#1d5468"), 2.2)
    with stride(pic, 192, 340, swing, 8, 2.5):
        pic.path("M-76 -120 C-88 -70 -98 -36 -92 -12 C-56 8 56 8 92 -12 C98 -36 88 -70 76 -120Z", pic.ball(*IVORY), 8)
        hem = [polar(0, 0, 1, 270 - i * 20) for i in range(10)]
        scallops = ["M", -130, -70]
        for x, y in hem[1:]:
            scallops += ["A", 24, 24, 0, 0, 0, x * 130, -70 + y * 50]
        pic.path(
            trace(*scallops, "C", 112, -122, 70, -132, 0, -132, "C", -70, -132, -112, -122, -130, -70, "Z"),
            pic.ball(*shawl),
            8,
        )
        for x, y in hem[1:-1]:
            pic.circle(x * 112, -74 + y * 42, 5, WARM, 0, alpha=0.9)
        pic.path("M-84 -204 C-100 -124 -64 -94 0 -94 C64 -94 100 -124 84 -204Z", pic.ball(*IVORY), 8)
        pic.path(
            "M0 -328 C54 -326 110 -262 110 -214 C108 -184 60 -194 0 -194 C-60 -194 -108 -184 -110 -214 C-110 -262 -54 -326 0 -328Z",
            pic.ball(*cap),
            8,
        )
        for y, row in (
            (-299, (0,)),
            (-273, (-57, -19, 19, 57)),
            (-246, (-77, -38, 0, 38, 77)),
            (-218, (-92, -57, -19, 19, 57, 92)),
        ):
            for x in row:
                pic.stamp(PIT, pic.slope("#54283c", "#945a48"), x, y, 18 - abs(x) / 9, 15)
        with pic.front():
            glare(pic, -150, 38, 20)
            for _ in mirrored(pic):
                pic.path("M8 -140 H70 C70 -100 8 -100 8 -140Z", "#d0fff4", 0, alpha=0.45)
                pic.path("M8 -140 H70 C70 -100 8 -100 8 -140Z", "none", 5, ink=BRASS[2])
            pic.stroke("M-8 -139 Q0 -146 8 -139", BRASS[2], 5)
            pic.stroke("M-12 -108 Q0 -100 12 -108", INK, 5)
            for side in (-1, 1):
                with pic.group(f"translate({side * 40} -52) rotate({number(side * 48 + swing * 8)})"):
                    pic.box(-4, -58, 8, 66, 4, BRASS[0], 4)
            pic.path("M-38 -50 H38 L34 6 H-34Z", pic.slope("#ffd0e6", "#f26fa6"), 6)
            pic.stroke("M-36 -32 H36 M-35 -14 H35", "#a4f4dc", 9)
            for side in (-1, 1):
                pic.circle(side * 42, -48, 18, pic.ball(*IVORY), 6)


FIGURES = {"Sporeling": (144, sporeling), "GrandmotherMorel": (MASTER, grandmother_morel)}
