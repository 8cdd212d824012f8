"""A valley of old potters' kilns. The clay is red, the doors still glow, and the air is full of embers."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import BRASS, INK, IRON, IVORY
from scenery import stones, uneven
from stages import LEFT, RIGHT, Mood
from svg import blob, number, polar, star, trace

BOTTLE = (
    "M-0.56 0 C-0.66 -0.56 -0.36 -0.68 -0.13 -0.76 L-0.11 -0.94 L-0.15 -1 H0.15 L0.11 -0.94 L0.13 -0.76 "
    "C0.36 -0.68 0.66 -0.56 0.56 0Z"
)
SHARD = "M-0.8 -0.1 Q-0.5 -0.9 0.7 -0.8 L0.2 0 Q-0.2 -0.3 -0.8 -0.1Z"
FIRE = ("#fffbd0", "#ffb838", "#e0482c")
GLAZE = ("#c4fff0", "#3cb4b0", "#1c5c78")
COBALT = ("#c8dcff", "#4c78d0", "#2c3880")
HONEY = ("#fff0a8", "#f4b044", "#b8642c")
CREAM = ("#ffffff", "#f4ecdc", "#c0a8a8")


def kiln(pic, dice, x, y, size, tone, share_at_work=0.6):
    """As tall as a tree, a bottle of brick in two iron hoops."""
    shade, body, light, edge = tone
    x, y, high = round(x), round(y), size * dice.uniform(1, 1.14)
    pic.ellipse(x + size * 0.24, y - size * 0.02, size * 1.06, size * 0.34, "#0b1626", 0, alpha=0.38)
    pic.stamp(
        "M-0.94 0 C-1.02 -0.6 -0.76 -0.96 -0.42 -1.18 Q-0.3 -1.28 -0.32 -1.56 H0.32 Q0.3 -1.28 0.42 -1.18 "
        "C0.76 -0.96 1.02 -0.6 0.94 0 Q0 0.24 -0.94 0Z",
        pic.slope((0, body), (0.26, light), (0.6, body), (1, shade), angle=(0, 0, 1, 0.2)),
        x,
        y,
        size,
        high,
    )
    pic.ellipse(x, y - high * 1.56, size * 0.37, size * 0.13, edge, 0)
    is_lit = dice.random() < share_at_work
    pic.ellipse(x, y - high * 1.56, size * 0.26, size * 0.08, "#ffb04c" if is_lit else shade, 0)
    for rise, half in ((0.78, 0.78), (0.98, 0.62)):
        hoop = trace("M", x - half * size, y - rise * high, "q", half * size, size * 0.22, half * size * 2, 0)
        pic.stroke(hoop, shade, 4, alpha=0.6)
    if is_lit:
        pic.circle(x, y - size * 0.26, size * 0.72, pic.glow("#ff8c3c", 0.7), 0)
    door = "M-0.32 0.08 V-0.34 C-0.32 -0.66 0.32 -0.66 0.32 -0.34 V0.08Z"
    pic.stamp(door, edge, x, y, size * 1.22)
    pic.stamp(door, pic.slope(*FIRE[::-1]) if is_lit else shade, x, y, size * 0.92)


def smoke(pic, dice):
    """A plume for each kiln that is at work."""
    for x in range(LEFT + 60, RIGHT, 200):
        x, size, lean = x + dice.randint(-50, 50), dice.uniform(40, 58), dice.uniform(4, 18)
        for i in range(6):
            r = size * (0.6 + i * 0.36)
            pic.ellipse(x + i * i * lean * 0.3, 230 - i * 44, r, r * 0.8, pic.glow("#ffe0d0", 0.5), 0)


def dry_clay(pic, dice):
    """The sun has baked it until it split."""
    for _ in range(60):
        x, y, r = dice.randint(LEFT, RIGHT), dice.randint(480, 2500), dice.uniform(30, 64)
        pic.path(blob(x, y, uneven(dice, r * 1.6, 7, 0.2), 0.5), dice.choice(("#e88c68", "#5c2434")), 0, alpha=0.13)
        crack, turn = [], dice.uniform(0, 120)
        for i in range(3):
            (ax, ay), (bx, by) = (polar(0, 0, reach, turn + i * 120 + bend) for reach, bend in ((r * 0.5, 24), (r, -8)))
            crack += ["M", x, y, "L", x + ax, y + ay * 0.6, "L", x + bx, y + by * 0.6]
        pic.stroke(trace(*crack), "#541c30", 3.5, alpha=0.34)


def pot(pic, x, y, size, colors):
    """A jar whose glaze has run."""
    pic.ellipse(x + size * 0.3, y, size * 1.1, size * 0.36, "#0b1220", 0, alpha=0.35)
    pic.stamp(
        "M-0.5 0 C-1 -0.5 -1 -1.2 -0.42 -1.5 L-0.5 -1.9 H0.5 L0.42 -1.5 C1 -1.2 1 -0.5 0.5 0 Q0 0.16 -0.5 0Z",
        pic.ball("#ffd8b4", "#d08860", "#7c3c3c"),
        x,
        y,
        size,
    )
    pic.stamp(
        "M-0.5 -1.9 H0.5 L0.42 -1.5 C0.86 -1.3 0.94 -0.9 0.84 -0.7 Q0.7 -0.5 0.56 -0.8 Q0.4 -1 0.3 -0.6 "
        "Q0.14 -0.2 0 -0.6 "
        "Q-0.14 -1 -0.3 -0.7 Q-0.5 -0.4 -0.84 -0.7 C-0.94 -0.9 -0.86 -1.3 -0.42 -1.5Z",
        pic.slope(*colors, angle=(0, 0, 1, 1)),
        x,
        y,
        size,
    )
    pic.ellipse(x, y - size * 1.9, size * 0.5, size * 0.15, colors[2], 0)


def pots(pic, dice, x, y):
    for dx, dy, size, colors in zip(
        (-26, 24, 2), (-8, -4, 16), (24, 19, 15), dice.sample((GLAZE, COBALT, HONEY, CREAM), 3)
    ):
        pot(pic, x + dx, y + dy, size, colors)


def embers(pic, dice, x, y):
    """What somebody raked out of a kiln."""
    pic.ellipse(x, y, 130, 90, pic.glow("#ff7c2c", 0.6), 0)
    for dx, dy, r in ((-26, 0, 17), (24, 2, 18), (-2, -14, 18), (0, 10, 16)):
        pic.path(blob(x + dx, y + dy, uneven(dice, r, 7), 0.8), pic.ball("#ffd25c", "#c83c34", "#3a1a30", cy=0.7), 0)


def sparks(pic, dice):
    """They rise and drift, so each draws a short line."""
    for _ in range(90):
        x, y, size = dice.randint(LEFT, RIGHT), dice.randint(60, 2300), dice.uniform(2, 4.5)
        pic.stroke(
            trace("M", x, y, "q", size * 3, -size, size * 3, -size * 4),
            dice.choice(("#ffd25c", "#ff9a4c", "#ff6c3c")),
            round(size, 1),
            alpha=0.8,
        )


def kilns(pic, dice):
    for x, y, size, tone in ((940, 516, 108, 2), (454, 480, 80, 1), (340, 560, 122, 0)):
        kiln(pic, dice, x, y, size, MOOD.trees[tone], 1)


MOOD = Mood(
    name="Kilnfell",
    stages=("kilnfell",),
    sky=("#343a5c", "#b06c74", "#ffc078"),
    ridges=("#94606c", "#70485c", "#4c344c"),
    floor=("#b45c48", "#a04c40", "#843c3c", "#3c2034"),
    patches=("#e8946c", "#5c2838"),
    grass=("#e0a07c", "#702c38", "#58b0a8"),
    flowers=("#ffd8a8", "#ffb04c", "#8ce0d4"),
    trees=(
        ("#262a44", "#484e6c", "#7c829c", "#a8a8bc"),
        ("#302440", "#584868", "#907c98", "#bca4b4"),
        ("#4c3040", "#906c70", "#d4ac98", "#f0d4bc"),
    ),
    earth=("#b4a8ac", "#c4b8b8", "#a0949c", "#84788a", "#dcd0cc", "#d08468"),
    finds=(pots, embers, pots, stones("#5c2c38", "#c07058")),
    motes="#ff9a4c",
    tree=kiln,
    has_bushes=False,
    horizon=BOTTLE,
    tuft=SHARD,
    backdrop=smoke,
    underfoot=dry_clay,
    weather=sparks,
    landmarks=kilns,
)


def clinker(pic, frame):
    """A coal scuttle that got tired of being carried. Its coals are in no hurry to get out."""
    swing = sin(frame * pi / 2)
    enamel = ("#c8f4ff", "#4ca0cc", "#284c84")
    handle = f"M-62 -96 C-{number(58 - swing * 6)} -172 {number(58 + swing * 6)} -172 70 -100"
    pic.shadow(106, 188, 64, 15)
    feet(pic, 104, 182, 28, swing, IRON, 1.1)
    with stride(pic, 104, 178, swing, lean=5):
        for color, line in ((INK, 17), (BRASS[1], 7)):
            pic.stroke(handle, color, line)
        pic.circle(4, -108, 74, pic.glow("#ff8c3c", 0.8), 0)
        pic.path(
            "M2 -92 C-30 -92 -30 -118 -20 -130 L-12 -122 C-12 -138 -2 -144 2 -154 C12 -142 16 -136 16 -124 "
            "L24 -132 C34 -116 32 -92 2 -92Z",
            pic.ball(*FIRE, cx=0.5, cy=0.7),
            5,
        )
        with pic.front():
            eyes(pic, 2, -117, 9, 6, (0, 1))
        for x, y, r, is_hot in ((-38, -104, 18, 0), (42, -110, 19, 0), (-14, -96, 18, 1), (18, -96, 18, 0)):
            colors = ("#ffa04c", "#e0402c", "#5c1830") if is_hot else ("#8c7484", "#443044", "#241828")
            pic.path(blob(x, y, [r, r * 0.86, r * 1.04, r * 0.9, r, r * 0.84, r]), pic.ball(*colors), 5)
        pic.path(
            "M-72 -98 C-64 -60 -62 -26 -46 -8 Q0 10 46 -8 C60 -26 62 -62 84 -106 C92 -122 80 -122 72 -112 "
            "C46 -82 -24 -80 -72 -98Z",
            pic.ball(*enamel),
        )
        pic.stroke("M-49 -20 Q0 -2 49 -20", BRASS[1], 7)
        pic.stroke("M-62 -86 C-14 -74 40 -82 74 -98", "#ffffff", 5, alpha=0.6)
        with pic.front():
            eyes(pic, 0, -52, 20, 13)
            cheeks(pic, 0, -34, 36, 8, "#ff9cb4")
            pic.stroke("M-8 -32 Q0 -25 8 -32", INK, 5)


def cinderling(pic, frame):
    """A spark in coal-black boots, always ahead of its own smoke."""
    swing = sin(frame * pi / 2)
    hop = abs(swing) * 9
    pic.shadow(74, 126, 34, 9)
    feet(pic, 72, 122, 15, swing * 1.5, IRON, 0.8)
    with stride(pic, 72, 118, swing, 9, 7):
        pic.circle(0, -42, 62, pic.glow("#ffb04c", 0.8), 0)
        for x, y, r in ((-42, -66, 6), (40, -78, 5)):
            pic.polygon(star(x - swing * 5, y - hop, 4, r * 1.6, r * 0.7), "#ffd25c", 3)
        tip = number(-swing * 12)
        pic.path(
            f"M0 0 C-44 0 -48 -34 -35 -52 C-31 -59 -31 -64 -33 -73 C-21 -70 -15 -65 -12 -60 C-12 -74 -6 -84 {tip} -94 "
            "C8 -84 16 -74 16 -61 C20 -65 25 -68 33 -69 C31 -60 33 -55 37 -48 C48 -30 42 0 0 0Z",
            pic.ball(*FIRE, cx=0.5, cy=0.66, r=0.62),
        )
        with pic.front():
            eyes(pic, 0, -36, 15, 11, (0, 1))
            cheeks(pic, 0, -20, 26, 6, "#ff5c4c")
            pic.path("M-8 -18 H8 Q6 -6 0 -6 Q-6 -6 -8 -18Z", "#7a2340", 4)


def kiln_dame(pic, frame):
    """An oven who goes out. Her glaze is done up for it, and there is always something in her belly."""
    swing = sin(frame * pi / 2)
    clay = ("#ffc49c", "#cc6448", "#702c40")
    pic.shadow(198, 350, 134, 28, 0.42)
    feet(pic, 192, 342, 56, swing, IRON, 2.2)
    with stride(pic, 192, 340, swing, 8, 2):
        for _ in mirrored(pic):
            for color, line in ((INK, 42), (clay[1], 27)):
                pic.stroke("M100 -138 C150 -142 164 -92 122 -70", color, line)
        pic.circle(0, -312, 60, pic.glow("#ff9a4c", 0.9), 0)
        pic.path("M-44 -244 L-36 -306 H36 L44 -244Z", pic.barrel(*clay), 8)
        pic.box(-47, -322, 94, 24, 10, pic.barrel(*clay), 8)
        pic.path(
            "M0 -262 C70 -262 106 -216 108 -164 C110 -104 134 -64 130 -14 C88 8 -88 8 -130 -14 "
            "C-134 -64 -110 -104 -108 -164 "
            "C-106 -216 -70 -262 0 -262Z",
            pic.ball(*clay),
            8,
        )
        pic.stroke(
            "M-122 -44 Q0 -24 122 -44 M-114 -76 Q0 -56 114 -76 M-90 -70 L-92 -42 M90 -70 L92 -42 M-104 -40 "
            "L-104 -10 M104 -40 L104 -10",
            clay[2],
            5,
            alpha=0.6,
        )
        for _ in mirrored(pic):
            pic.circle(118, -68, 25, pic.ball(*GLAZE), 7)
        pic.path(
            "M0 -264 C66 -264 106 -220 112 -166 C112 -138 88 -138 84 -158 C78 -172 68 -172 62 -152 "
            "C56 -118 32 -122 26 -146 "
            "C20 -166 2 -168 -6 -148 C-14 -128 -36 -130 -42 -150 C-50 -174 -72 -176 -82 -154 "
            "C-90 -138 -112 -140 -112 -166 "
            "C-106 -220 -66 -264 0 -264Z",
            pic.ball(*GLAZE),
            7,
        )
        with pic.front():
            pic.path(
                "M0 -220 C18 -240 48 -236 62 -218 C82 -200 92 -176 88 -146 C70 -118 -70 -118 -88 -146 "
                "C-92 -176 -82 -200 -62 -218 "
                "C-48 -236 -18 -240 0 -220Z",
                pic.ball(*IVORY),
                7,
            )
            for x in (-99, 99):
                pic.circle(x, -134, 10, pic.ball(*BRASS), 5)
            glare(pic, -178, 40, 19)
            cheeks(pic, 0, -148, 66, 13, "#f4886c")
            pic.stroke("M-12 -144 Q0 -136 12 -144", INK, 6)
            pic.path("M-62 -8 V-62 C-62 -128 62 -128 62 -62 V-8 Q0 4 -62 -8Z", pic.slope(*IVORY), 7)
            pic.path("M-46 -14 V-58 C-46 -108 46 -108 46 -58 V-14 Q0 -6 -46 -14Z", "#3a1530", 6)
            lick = number(swing * 8)
            pic.path(
                f"M-38 -16 C-44 -44 -30 -50 -28 -68 Q-18 -60 -16 -48 C-12 -70 -2 -78 {lick} -90 "
                "C10 -72 14 -62 16 -50 Q22 -56 28 -66 "
                "C30 -50 44 -42 38 -16 Q0 -8 -38 -16Z",
                pic.ball(*FIRE, cx=0.5, cy=0.85),
                0,
            )


FIGURES = {"Clinker": (208, clinker), "Cinderling": (144, cinderling), "KilnDame": (MASTER, kiln_dame)}
