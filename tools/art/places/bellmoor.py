"""A town asleep in the rain. Its cobbles shine where somebody left a light on."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import BRASS, INK, IRON, IVORY, WARM, WOOD
from scenery import pool
from stages import HEIGHT, LEFT, RIGHT, Mood
from svg import number, trace

ROOFS = (  # a corner of the town, 1 wide and 1 high
    "M-0.5 0 V-0.5 L-0.3 -0.74 L-0.1 -0.5 V-0.4 L0 -0.6 H0.06 V-0.7 H0.13 V-0.6 H0.34 L0.42 -0.42 L0.5 -0.44 V0Z"
)
WALL = "M-0.78 0.06 L-0.74 -1.06 H0.74 L0.78 0.06Z"
EAVES = "M-0.96 -0.92 L-0.68 -1.78 Q0 -1.9 0.68 -1.78 L0.96 -0.92 Q0 -0.8 -0.96 -0.92Z"
GABLE = "M-0.78 0.06 L-0.74 -0.96 L0 -1.84 L0.74 -0.96 L0.78 0.06Z"
VERGE = "M-0.98 -0.86 L-0.1 -1.98 Q0 -2.06 0.1 -1.98 L0.98 -0.86 L0.8 -0.7 L0 -1.68 L-0.8 -0.7Z"
WINDOW = "M-1 1 V-0.3 C-1 -1.3 1 -1.3 1 -0.3 V1Z"
LIT, UNLIT = ("#fff2b8", "#ffbf5c"), ("#2c3454", "#3c4870")


def window(pic, x, y, size, is_lit):
    if is_lit:
        pic.circle(x, y, size * 3.4, pic.glow("#ffb84c", 0.55), 0)
    pic.stamp(WINDOW, pic.slope(*(LIT if is_lit else UNLIT)), x, y, size * 0.8, size)
    cross = trace("M", x, y - size, "V", y + size, "M", x - size * 0.8, y + size * 0.1, "h", size * 1.6)
    pic.stroke(cross, "#7c4a44" if is_lit else "#20263c", 2.5)


def house(pic, dice, x, y, size, tone):
    """Crooked, with its gable or its eaves to the street."""
    wall, dark, roof, light = tone
    pic.ellipse(x + size * 0.2, y, size * 1.05, size * 0.3, "#0b1220", 0, alpha=0.4)
    has_gable, side = dice.random() < 0.5, dice.choice((-1, 1))
    pic.box(x + side * size * 0.46 - size * 0.1, y - size * 1.98, size * 0.2, size * 0.7, 2, wall, 0)
    plaster = pic.slope(wall, dark)
    tiles = pic.slope(light, roof, dark, angle=(0, 0, 1, 1))
    if has_gable:
        pic.stamp(GABLE, plaster, x, y, size)
        pic.stamp(VERGE, tiles, x, y, size)
        window(pic, x, y - size * 1.04, size * 0.17, dice.random() < 0.6)
    else:
        pic.stamp(WALL, plaster, x, y, size)
        pic.stamp(EAVES, tiles, x, y, size)
        window(pic, x - side * size * 0.2, y - size * 1.36, size * 0.15, dice.random() < 0.4)
    for part in (-0.4, 0.4):
        window(pic, x + part * size, y - size * 0.5, size * 0.15, dice.random() < 0.3)


def cobbles(pic, dice):
    """Laid in arches, as wide as the street."""
    for color, alpha, share in (("#b4c8e4", 0.1, 1), ("#b4c8e4", 0.12, 0.25), ("#141c34", 0.14, 0.25)):
        steps = []
        for y in range(446, HEIGHT - 200, 36):
            for x in range(LEFT + 10, RIGHT, 230):
                if dice.random() < share:
                    steps += ["M", x, y, "q", 105, -54, 210, 0]
        pic.stroke(trace(*steps), color, 21, alpha=alpha, stroke_dasharray="12 26")
    for x, y in ((-290, 330), (-60, 300), (150, 340), (236, 296), (410, 336), (530, 312), (1010, 340), (1130, 304)):
        pic.box(x, y, 8, 11, 4, "#ffcf6c", 0, alpha=0.9)  # lights of the town beyond
    belfry(pic, 800, 376)


def belfry(pic, x, y):
    """It looks over the roofs, and has no bell."""
    with pic.group(f"translate({x} {y})"):
        pic.path("M-46 4 L-40 -170 H40 L46 4Z", pic.slope("#7884a8", "#3c4868"), 0)
        pic.path("M-54 -164 C-30 -184 -12 -214 0 -262 C12 -214 30 -184 54 -164Z", pic.slope("#c8785c", "#74485c"), 0)
        pic.path("M-22 -104 V-132 C-22 -160 22 -160 22 -132 V-104Z", "#1c2440", 0)
        pic.stroke("M-22 -136 H-9 M22 -136 H13", "#a9693c", 7)
        pic.circle(0, -68, 44, pic.glow("#ffd071", 0.7), 0)
        pic.circle(0, -68, 19, "#ffe9b0", 0)
        pic.stroke("M0 -80 V-68 L8 -62", "#54384c", 4)


def puddle(pic, dice, x, y):
    pic.ellipse(x, y, 110, 60, pic.glow("#ffb85a", 0.22), 0)
    pool(pic, dice, x, y, 66, ("#34486c", "#8cb0d4"))
    for dx, dy, r in ((-22, 4, 15), (26, -6, 11)):
        pic.ellipse(x + dx, y + dy, r, r * 0.5, "none", 2.5, ink="#e0f0ff", alpha=0.6)


def crate(pic, _, x, y):
    """With a cat on it, asleep like everybody else."""
    pic.ellipse(x + 8, y + 22, 50, 14, "#0b1220", 0, alpha=0.35)
    pic.box(x - 34, y - 20, 68, 42, 5, pic.slope("#a87a5c", "#6b463e"), 0)
    pic.stroke(trace("M", x - 32, y - 5, "h", 64, "m", -64, 13, "h", 64), "#4c3038", 3)
    pic.path(trace("M", x - 26, y - 18, "c", -4, -30, 50, -34, 52, 0, "Z"), pic.slope("#f0b070", "#b8684a"), 0)
    pic.path(trace("M", x - 32, y - 30, "l", 2, -14, "l", 9, 6, "h", 7, "l", 9, -6, "l", 1, 16, "Z"), "#f0b070", 0)
    pic.ellipse(x - 18, y - 26, 15, 11, "#f0b070", 0)
    pic.stroke(trace("M", x - 27, y - 26, "q", 4, 4, 8, 0, "m", 5, 0, "q", 4, 4, 8, 0), "#54282a", 2.5)


def flowerpots(pic, _, x, y):
    for dx, dy, color in ((-18, 0, "#ff9ca4"), (16, 8, "#ffe08c")):
        pic.ellipse(x + dx + 4, y + dy + 14, 20, 7, "#0b1220", 0, alpha=0.35)
        pic.circle(x + dx, y + dy - 16, 15, "#5c8c74", 0)
        for px, py in ((-8, -20), (6, -24), (1, -11)):
            pic.circle(x + dx + px, y + dy + py, 5, color, 0)
        pic.stamp("M-1 -0.8 H1 L0.7 1 H-0.7Z", pic.slope("#d88c64", "#8c4c44"), x + dx, y + dy + 3, 14)


def lamp(pic, x, y):
    """A street lamp, and its light on the wet stones."""
    pic.ellipse(x, y + 10, 340, 250, pic.glow("#ffb85a", 0.6), 0)
    for dx, width in ((-16, 5), (0, 12), (15, 6)):
        pic.box(x + dx - width / 2, y + 12, width, 74 - abs(dx), width / 2, pic.slope((0, WARM, 0.7), (1, WARM, 0)), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(6, 2, 30, 9, "#0b1220", 0, alpha=0.45)
        pic.path("M-18 4 C-16 -12 -7 -12 -6 -30 L-4 -134 H4 L6 -30 C7 -12 16 -12 18 4Z", pic.barrel(*IRON), 4)
        pic.circle(0, -164, 100, pic.glow("#ffd071", 0.95), 0)
        pic.path("M-15 -134 L-24 -186 H24 L15 -134Z", pic.ball("#fffbe0", "#ffd667", "#f2903a"), 5)
        pic.stroke("M-7 -136 L-10 -184 M7 -136 L10 -184", "#a85a2a", 3)
        pic.path("M-32 -186 C-20 -190 -14 -204 0 -214 C14 -204 20 -190 32 -186Z", pic.slope(*IRON), 5)


def rain(pic, dice):
    for count, length, width, alpha in ((170, 54, 3, 0.34), (130, 84, 4, 0.22)):
        steps = []
        for _ in range(count):
            steps += ["M", dice.randint(LEFT, RIGHT), dice.randint(0, HEIGHT), "l", -length * 0.26, length]
        pic.stroke(trace(*steps), "#d4e8ff", width, alpha=alpha)


def houses(pic, dice):
    for x, y, size, tone in ((424, 484, 84, 1), (312, 516, 104, 0), (944, 516, 104, 3)):
        house(pic, dice, x, y, size, MOOD.trees[tone])


MOOD = Mood(
    name="Bellmoor",
    stages=("bellmoor",),
    sky=("#28304c", "#5c6c90", "#ffd08c"),
    ridges=("#66749a", "#4c5a80", "#384466"),
    floor=("#5c6c88", "#56657f", "#465470", "#2c3650"),
    patches=("#94a4b8", "#28324e"),
    grass=("#6c8c84", "#5c7c7c", "#34445c"),
    flowers=("#c8dcf0", "#a4bcd8"),
    trees=(
        ("#8c7c90", "#4c4462", "#a8524c", "#e08c6c"),
        ("#7c849c", "#3c4866", "#3c7080", "#74a8a8"),
        ("#94847c", "#544a60", "#74507c", "#a87ca4"),
        ("#848c94", "#444c66", "#b07848", "#e4ac68"),
    ),
    earth=("#c0aca4", "#ccb8ae", "#ae9a96", "#94848a", "#dccabc", "#a08c8c"),
    finds=(puddle, crate, puddle, flowerpots),
    motes="#b8d8ff",
    tree=house,
    has_bushes=False,
    horizon=ROOFS,
    lamp=lamp,
    underfoot=cobbles,
    weather=rain,
    landmarks=houses,
)


def lullaby(pic, frame):
    """A snail of candle wax, who sings in her sleep. Her cap ends in a flame."""
    swing = sin(frame * pi / 2)
    wax, shell = ("#fffdf0", "#ffe8c0", "#cc948c"), ("#ffd4e4", "#ec7ca8", "#8c3c7c")
    reach = number(68 + swing * 6)
    pic.shadow(98, 172, 68, 13)
    with pic.group("translate(92 166)"):
        pic.path(
            f"M-{reach} 0 C-{reach} -20 -46 -20 -34 -38 H40 C56 -22 {reach} -22 {reach} 0 "
            f"C{reach} 8 -{reach} 8 -{reach} 0Z",
            pic.ball(*wax),
        )
        pic.circle(40, -48, 40, pic.ball(*shell))
        pic.stroke("M66 -34 C74 -54 60 -74 40 -72 C20 -70 14 -46 28 -34 C42 -26 54 -38 46 -50", shell[2], 6)
        with pic.group(f"translate(-18 -14) rotate({number(swing * 4)})"):
            pic.circle(62, -112, 38, pic.glow("#ffd071", 0.9), 0)
            pic.path("M-34 -78 C-36 -40 -42 -14 -36 2 Q0 12 36 2 C42 -14 36 -40 34 -78Z", pic.ball(*wax))
            pic.path(
                f"M62 -94 C40 -104 46 -122 {number(60 - swing * 7)} -142 C76 -122 84 -104 62 -94Z",
                pic.ball("#ffffff", "#ffe070", "#f58a34", cy=0.7),
                5,
            )
            pic.path(
                "M-36 -78 C-38 -130 8 -140 30 -118 C42 -106 52 -104 68 -100 C70 -84 52 -76 36 -78Z",
                pic.ball("#b8d0ff", "#5c7ce4", "#343c8c"),
            )
            pic.box(-43, -88, 86, 20, 10, pic.ball(*IVORY), 5)
            with pic.front():
                eyes(pic, 0, -42, 17, 13)
                for _ in mirrored(pic):
                    pic.path("M3 -46 C3 -62 32 -62 32 -40 Q18 -38 3 -46Z", wax[1], 4)
                cheeks(pic, 0, -22, 27, 7)
                pic.ellipse(0, -18, 5, 6, INK, 0)


def tolling_bell(pic, frame):
    """A church bell that got off its beam, or so it thinks. The sparrow up there sleeps on."""
    swing = sin(frame * pi / 2)
    bronze = ("#fff0b4", "#dca04a", "#74404c")
    pic.shadow(198, 350, 144, 28, 0.42)
    feet(pic, 192, 342, 70, swing, ("#ffa08c", "#d8484c", "#7c2440"), 2.2)
    with stride(pic, 192, 338, swing, 7, 3):
        pic.path("M-34 -226 V-262 H34 V-226Z", pic.barrel(*IRON), 7)
        pic.path(
            "M0 -248 C60 -248 88 -220 94 -178 C100 -116 112 -90 144 -58 C154 -42 142 -28 126 -28 "
            "H-126 C-142 -28 -154 -42 -144 -58 C-112 -90 -100 -116 -94 -178 C-88 -220 -60 -248 0 -248Z",
            pic.ball(*bronze),
            8,
        )
        pic.stroke("M-84 -200 Q0 -178 84 -200 M-120 -80 Q0 -52 120 -80", bronze[2], 6, alpha=0.8)
        pic.stroke("M-80 -176 C-86 -130 -92 -108 -110 -86", WARM, 8, alpha=0.7)
        pic.ellipse(0, -32, 122, 17, "#3a1e38", 7)
        pic.stroke(f"M0 -34 L{number(-swing * 20)} -18", INK, 16)
        pic.circle(-swing * 22, -12, 20, pic.ball(*IRON), 7)
        with pic.front():
            glare(pic, -144, 42, 22)
            pic.path("M-34 -94 Q0 -112 34 -94 Q0 -74 -34 -94Z", "#2b1030", 7)
        pic.path("M-152 -290 H142 L156 -280 L142 -272 L160 -262 L146 -250 H-152Z", pic.slope(*WOOD), 8)
        pic.stroke("M-136 -276 H-64 M62 -264 H118", WOOD[2], 4, alpha=0.7)
        for x in (-30, 30):
            pic.box(x - 10, -296, 20, 52, 4, pic.barrel(*IRON), 6)
        with pic.group(f"translate(124 -254) rotate({number(-swing * 9)})"):
            pic.stroke("M0 0 V130", INK, 12)
            pic.stroke("M0 0 V130", IVORY[1], 5)
            pic.box(-10, 36, 20, 66, 10, pic.slope("#ffa08c", "#d8484c"), 6)
            pic.stroke("M-6 56 L6 62 M-6 76 L6 82", IVORY[0], 7)
        with pic.group("translate(-92 -288) scale(0.72)"):
            pic.path(
                "M-40 -14 L-22 -20 C-16 -44 24 -44 28 -16 C28 4 -16 6 -24 -8Z",
                pic.ball("#e8c8a8", "#a8745c", "#5c3848"),
                6,
            )
            with pic.front():
                pic.path("M30 -22 L42 -15 L28 -11Z", BRASS[1], 4)
                pic.stroke("M8 -22 Q13 -17 18 -22", INK, 4)


FIGURES = {"Lullaby": (192, lullaby), "TollingBell": (MASTER, tolling_bell)}
