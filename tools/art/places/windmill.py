"""Open hills at dawn. The wind has the place to itself."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, glare, mirrored, stride
from palette import INK
from stages import LEFT, RIGHT, Mood
from svg import number, trace

HILL = "M-3 0 C-1.7 0 -1.2 -0.62 0 -0.62 C1.2 -0.62 1.7 0 3 0Z"
DOWN = "M-1.2 0.24 C-1.08 -0.6 -0.6 -1 0 -1 C0.6 -1 1.08 -0.6 1.2 0.24 Q0 0.5 -1.2 0.24Z"
FURROWS = (
    "M-0.1 -0.99 Q-0.86 -0.66 -1.16 0.04 L-1.2 0.24 L-0.98 0.3 Q-0.74 -0.6 -0.1 -0.99Z "
    "M0 -1 Q-0.5 -0.6 -0.62 0.35 L-0.26 0.37 Q-0.24 -0.6 0 -1Z M0.04 -1 Q0.2 -0.6 0.12 0.37 L0.5 0.36 Q0.46 -0.6 0.04 -1Z "
    "M0.12 -0.99 Q0.72 -0.6 0.86 0.32 L1.12 0.26 Q0.92 -0.6 0.12 -0.99Z"
)
POPLAR = "M-0.05 0 C-0.34 -0.2 -0.22 -0.9 0.06 -1.3 C0.3 -0.9 0.34 -0.2 0.05 0Z"
HAY = "M-0.9 0 C-1 -0.7 -0.5 -1.1 0 -1.6 C0.5 -1.1 1 -0.7 0.9 0 Q0 0.3 -0.9 0Z"
STRAWS = "M-0.1 -1.4 L-0.6 0.04 L-0.5 0.06Z M0.02 -1.4 L0 0.12 L0.12 0.12Z M0.1 -1.3 L0.6 0.02 L0.7 0Z"
SEED = "M-1 -0.1 Q0 -1.5 1 -0.1 Q0 -0.5 -1 -0.1Z M-0.08 -0.4 L0.1 1.4 L0.24 1.3 L0.08 -0.4Z"  # of a dandelion
GRASS = "M-0.9 -0.2 Q0 -1 1.2 -0.9 Q0.4 -0.6 0.2 -0.1 Q0.8 -0.5 1.5 -0.4 Q0.6 0 0.1 0.2 Q-0.4 0.2 -0.9 -0.2Z"


def windmill(pic, x, y, size, turn):
    """One high, and its sails as wide."""
    with pic.group(f"translate({x} {y}) scale({size})"):
        wall = pic.slope("#fff0d8", "#e8a890", angle=(0, 0, 1, 0))
        pic.path("M-0.2 0 L-0.12 -0.62 H0.12 L0.2 0 Q0 0.05 -0.2 0Z", wall, 0)
        pic.path("M-0.15 -0.6 Q0 -0.86 0.15 -0.6Z", "#b0586c", 0)
        pic.path("M-0.05 0.01 V-0.12 Q0 -0.19 0.05 -0.12 V0.01Z", "#7c4864", 0)
        for angle in range(turn, turn + 360, 90):
            with pic.group(f"translate(0 -0.62) rotate({angle})"):
                pic.path("M-0.012 0 H0.012 V-0.14 H0.12 V-0.5 H-0.012Z", "#fff6e4", 0)
                pic.path(
                    "M0.012 -0.15 h0.1 v-0.08 h-0.1Z m0 -0.12 h0.1 v-0.08 h-0.1Z m0 -0.12 h0.1 v-0.08 h-0.1Z",
                    "#f0c8b8",
                    0,
                )


def haystack(pic, x, y, size):
    pic.ellipse(x + size * 0.3, y, size * 1.1, size * 0.36, "#2c2840", 0, alpha=0.3)
    pic.stamp(HAY, pic.ball("#fff8c8", "#f4d47c", "#b88458"), x, y, size)
    pic.stamp(STRAWS, "#a8704c", x, y, size, alpha=0.5)


def down(pic, dice, x, y, size, tone):
    """A field on a hilltop. Whatever stands on it leans with the wind."""
    shade, body, light, glint = tone
    x, y = round(x), round(y)
    pic.ellipse(x + size * 0.2, y + size * 0.12, size * 1.25, size * 0.42, "#2c2840", 0, alpha=0.3)
    top = dice.randint(0, 5)
    if top < 2:
        leaves = pic.slope(light, shade, angle=(0, 0, 1, 1))
        for dx, height in ((-0.3, 0.64), (0.02, 0.8), (0.3, 0.58)):
            pic.stamp(POPLAR, leaves, x + dx * size, y - size * 0.82, size * 0.8, size * height)
    elif top == 2:
        windmill(pic, x, round(y - size * 0.86), round(size * 0.9), dice.randint(0, 80))
    pic.stamp(DOWN, pic.slope(light, body, shade), x, y, size * 0.93, size)
    pic.stamp(FURROWS, pic.slope(glint, light, body), x, y, size * 0.93, size, alpha=0.42)
    if top == 3:
        haystack(pic, x - size * 0.2, round(y - size * 0.6), size * 0.24)


def mills(pic, dice):
    """They stand where the hills begin, with the wind's paths in the grass before them."""
    for x, y, size in ((-250, 400, 200), (300, 386, 150), (790, 446, 104), (520, 494, 146), (1066, 498, 156)):
        pic.ellipse(x + size * 0.1, y, size * 0.42, size * 0.08, "#5c4c5c", 0, alpha=0.3)
        windmill(pic, x, y, size, dice.randint(0, 89))
    for y in range(520, 2300, 130):
        x, wide = dice.randint(-200, 900), dice.randint(360, 700)
        gust = trace("M", x, y, "q", wide / 2, -90, wide, -6, "q", -wide / 2, -20, -wide, 6, "Z")
        pic.path(gust, "#ffecb0", 0, alpha=0.16)


def breeze(pic, dice):
    """Curls of wind, and the seeds that travel on them."""
    for _ in range(9):
        x, y, r = dice.randint(LEFT, RIGHT), dice.randint(420, 1900), dice.randint(16, 26)
        curl = trace("M", x - r * 9, y + r, "q", r * 5, -r * 1.4, r * 9, 0, "a", r, r, 0, 1, 0, -r, -r)
        pic.stroke(curl, "#fffbe8", 4, alpha=0.4)
    for _ in range(34):
        pic.stamp(SEED, "#fffbe8", dice.randint(LEFT, RIGHT), dice.randint(380, 2300), 11, alpha=0.8)


def hay(pic, dice, x, y):
    haystack(pic, x, y, 40)
    haystack(pic, x + 50, y + 16, 27)


def poppies(pic, dice, x, y):
    for i in range(5):
        dx, dy = i * 19 - 38 + dice.uniform(-4, 4), dice.uniform(-14, 14)
        pic.stroke(trace("M", x + dx, y + dy + 26, "q", -4, -14, 0, -26), "#4c7454", 4)
        pic.ellipse(x + dx, y + dy, 12, 10, pic.ball("#ffb08c", "#f0583c", "#a82c44"), 0)
        pic.circle(x + dx, y + dy + 1, 3.5, "#4c2440", 0)


def stile(pic, dice, x, y):
    """A bit of fence that keeps nothing in."""
    pic.ellipse(x + 8, y + 4, 70, 12, "#2c2840", 0, alpha=0.3)
    for dy in (-38, -20):
        pic.stroke(trace("M", x - 58, y + dy + 4, "L", x + 58, y + dy - 3), "#d8a488", 9)
    for dx in (-44, 0, 44):
        pic.stroke(trace("M", x + dx, y, "v", -52), "#a87468", 12)


def whirligig(pic, x, y):
    """A paper windmill with a light in it."""
    pic.ellipse(x, y + 10, 330, 250, pic.glow("#ffd88c", 0.6), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(8, 2, 34, 10, "#0b1220", 0, alpha=0.4)
        pic.path("M-8 2 L-5 -130 H7 L10 2Z", pic.slope("#fff0d8", "#c08474", angle=(0, 0, 1, 0)), 4)
        pic.circle(0, -134, 110, pic.glow("#ffe08c", 0.9), 0)
        for i, color in enumerate(("#ff9c7c", "#fff0b0") * 3):
            with pic.group(f"translate(0 -134) rotate({i * 60 + 14})"):
                pic.path("M0 0 V-56 Q38 -54 34 -20Z", color, 4)
        pic.circle(0, -134, 14, pic.ball("#ffffff", "#ffe07c", "#f29a4a"), 4)


MOOD = Mood(
    name="Windmill",
    stages=("windmill_downs",),
    sky=("#f0a09c", "#ffc8a0", "#fff4c0"),
    ridges=("#f0b4a0", "#d89c98", "#a89c8c"),
    floor=("#c8b884", "#a0b078", "#7c9c70", "#4c7068"),
    patches=("#fce0a0", "#5c8468"),
    grass=("#d8d890", "#c0c880", "#648c68"),
    flowers=("#fffbe8", "#ff8c78", "#ffd0dc"),
    trees=(
        ("#4c7464", "#7c9c6c", "#b0bc78", "#f0e0a0"),
        ("#8c7058", "#c89c64", "#ecc478", "#fff0b8"),
        ("#845c74", "#b8808c", "#e0a89c", "#ffd8c0"),
    ),
    earth=("#e8c8b0", "#f0d4bc", "#dcb8a0", "#c49c8c", "#fff0dc", "#d8907c"),
    finds=(hay, poppies, stile, poppies),
    motes="#fff4c8",
    tree=down,
    has_bushes=False,
    horizon=HILL,
    tuft=GRASS,
    lamp=whirligig,
    underfoot=mills,
    weather=breeze,
)


def kitetail(pic, frame):
    """A paper kite that nobody holds. Its bows are tied by hand."""
    swing = sin(frame * pi / 2)
    paper = "M0 -86 L78 -16 Q42 26 0 54 Q-42 26 -78 -16Z"
    pic.shadow(114, 208, 34, 8, 0.26)
    with pic.group(f"translate(112 {number(86 + abs(swing) * 5)}) rotate({number(swing * 6)}) scale(0.94)"):
        wave = swing * 12
        tail = trace("M", 0, 50, "C", 22 + wave, 64, -22 - wave, 84, wave / 2, 104)
        pic.stroke(tail, INK, 9)
        pic.stroke(tail, "#fff0c8", 3.5)
        bow = "M0 0 L-24 -13 Q-19 0 -24 13Z M0 0 L24 -13 Q19 0 24 13Z"
        for x, y, turn, color in (
            (5 + wave / 3, 70, 14, ("#fff4b8", "#ffcc4c", "#d8802c")),
            (wave / 2, 101, -10, ("#ffc4c0", "#ff6c64", "#b83450")),
        ):
            with pic.group(f"translate({number(x)} {y}) rotate({number(turn + wave)})"):
                pic.path(bow, pic.ball(*color), 4)
        pic.path(paper, pic.ball("#d8fff8", "#4cc8d4", "#2470a8"), 0)
        pic.path(
            "M0 -86 L35 -55 Q0 -42 -35 -55Z M78 -16 L52 -39 Q42 -10 53 9Z M-78 -16 L-52 -39 Q-42 -10 -53 9Z",
            "#ffd45c",
            0,
        )
        pic.path(paper, "none")
        if pic.is_from_behind:
            pic.stroke("M0 -78 V52 M-70 -16 Q0 -32 70 -16", "#fff0c8", 6)
        with pic.front():
            eyes(pic, 0, -17, 20, 16, (0, 3))
            cheeks(pic, 0, 6, 31, 8, "#ff6c98")
            pic.path("M-10 11 Q0 9 10 11 Q7 27 0 27 Q-7 27 -10 11Z", "#7a2340", 4)


def weathercock(pic, frame):
    """A brass cockerel that took his arrow with him when he left the roof."""
    swing = sin(frame * pi / 2)
    brass, enamel = ("#fff4c0", "#eab04c", "#8c4c28"), ("#ffb08c", "#e8483c", "#8c2440")

    def tail():
        """Green where the rain got at it."""
        for side in (1, -1):
            with pic.group(f"translate(0 -96) scale({side} 1) rotate({number(side * swing * 3)})"):
                for turn, length in ((34, 0.8), (6, 0.94), (-24, 0.98)):
                    with pic.group(f"rotate({turn}) scale({length})"):
                        pic.path(
                            "M10 -10 C24 -80 60 -160 116 -170 C146 -170 162 -146 156 -120 C140 -134 122 -130 106 -108 C86 -80 66 -40 44 0Z",
                            pic.slope("#a8f0d0", "#4cb09c", "#8c6c3c"),
                            7,
                        )

    pic.shadow(198, 350, 120, 26, 0.42)
    for side in (-1, 1):
        with pic.group(f"translate({192 + side * 44} {number(346 - max(0, swing * side) * 20)})"):
            pic.stroke("M0 -8 V-50", INK, 24)
            pic.stroke("M0 -8 V-50", brass[1], 10)
            pic.path(
                "M0 -20 C12 -14 38 -10 40 -1 C38 8 22 5 15 2 C10 11 -10 11 -15 2 C-22 5 -38 8 -40 -1 C-38 -10 -12 -14 0 -20Z",
                pic.ball(*brass),
                7,
            )
    with stride(pic, 192, 322, swing, 8, 3), pic.group("scale(0.94)"):
        if not pic.is_from_behind:
            tail()
        with pic.group(f"translate(0 -62) rotate({number(-swing * 6)})"):
            pic.box(-150, -7, 300, 14, 5, pic.slope(*brass), 7)
            pic.polygon([(-180, 0), (-136, -31), (-136, 31)], pic.ball(*brass), 7)
            pic.path("M130 0 L146 -31 H180 L166 0 L180 31 H146Z", pic.ball(*brass), 7)
        pic.path(
            "M0 -176 C76 -176 112 -126 112 -76 C112 -26 70 0 0 0 C-70 0 -112 -26 -112 -76 C-112 -126 -76 -176 0 -176Z",
            pic.ball(*brass),
            8,
        )
        with pic.front():
            for y, row in ((-66, (-40, 0, 40)), (-40, (-60, -20, 20, 60)), (-16, (-20, 20))):
                for x in row:
                    pic.stroke(trace("M", x - 20, y, "Q", x, y + 32, x + 20, y), "#8c4c28", 5, alpha=0.6)
        for _ in mirrored(pic):
            pic.path(
                "M88 -130 C126 -116 136 -62 112 -20 C100 -26 94 -32 90 -40 C80 -38 74 -46 72 -56 C62 -86 70 -114 88 -130Z",
                pic.ball(*brass),
                7,
            )
            pic.circle(98, -98, 6, "#6b3a2b", 0)
        pic.path(
            "M0 -272 C50 -272 70 -236 74 -196 C78 -164 92 -140 108 -122 L74 -124 L58 -96 L30 -116 L0 -86 L-30 -116 L-58 -96 L-74 -124 L-108 -122 "
            "C-92 -140 -78 -164 -74 -196 C-70 -236 -50 -272 0 -272Z",
            pic.ball("#fffbe0", "#f8cc6c", "#b87434"),
            8,
        )
        pic.path(
            "M-34 -258 C-62 -270 -58 -302 -38 -300 C-40 -324 -8 -332 0 -310 C8 -332 40 -324 38 -300 C58 -302 62 -270 34 -258 Q0 -274 -34 -258Z",
            pic.ball(*enamel),
            7,
        )
        with pic.front():
            for _ in mirrored(pic):
                pic.path("M4 -166 C24 -166 34 -138 22 -122 C10 -112 0 -126 2 -140Z", pic.ball(*enamel), 6)
            glare(pic, -208, 37, 20)
            pic.path(
                "M-27 -184 Q0 -214 27 -184 Q16 -156 0 -142 Q-16 -156 -27 -184Z",
                pic.ball("#ffffff", "#ffe4a4", "#d08c4c"),
                7,
            )
            pic.stroke("M-22 -176 Q0 -164 22 -176", INK, 5)
        if pic.is_from_behind:
            tail()
            pic.path(
                "M-58 -104 Q-44 -128 -28 -116 Q0 -140 28 -116 Q44 -128 58 -104 Q50 -56 0 -44 Q-50 -56 -58 -104Z",
                pic.ball(*brass),
                7,
            )


FIGURES = {"Kitetail": (224, kitetail), "Weathercock": (MASTER, weathercock)}
