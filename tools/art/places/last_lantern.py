"""The end of the road: where the stars come down, and one great lantern still burns. Whoever has won everything stays
here, so it is quiet."""

from math import cos, pi, sin

from figures import MASTER, cheeks, eyes, feet, mirrored, stride
from palette import BRASS, INK
from scenery import pool
from stages import LEFT, RIGHT, Mood
from svg import number, polar, rounded, star, trace

GOLD = ("#fffbe0", "#ffd667", "#f0953c")
HILLS = "M-2.4 0 C-1.2 0 -0.9 -0.62 0 -0.62 C0.9 -0.62 1.2 0 2.4 0Z"
SPROUT = "M-0.12 0.1 L-0.08 -0.9 A0.42 0.42 0 1 1 0.08 -0.9 L0.12 0.1Z"
SPARKLE = "M0 -1 Q0.12 -0.12 1 0 Q0.12 0.12 0 1 Q-0.12 0.12 -1 0 Q-0.12 -0.12 0 -1Z"
SPOKES = trace(
    *(step for i in range(14) for step in ("M", *polar(0, 0, 3, i * 180 / 7), "L", *polar(0, 0, 9, i * 180 / 7)))
)


def soft_star(size, turn=0):
    return rounded(star(0, 0, 5, size, size * 0.56, turn), size * 0.34)


def clock(pic, dice, x, y, size, tone):
    """A dandelion as tall as a tree. It grew from a star."""
    shade, dark, light, glint = tone
    x, top, r = round(x), round(y - size * 1.2), round(size * 0.84)
    pic.ellipse(x + size * 0.2, y - size * 0.04, size * 0.8, size * 0.3, "#0b1030", 0, alpha=0.34)
    pic.stamp("M-0.1 0 Q0.1 -0.4 -0.05 -0.9 H0.06 Q0.2 -0.4 0.12 0Z", pic.slope(light, shade), x, y, size)
    pic.circle(x, top, r * 1.07, glint, 0, alpha=0.22)
    pic.circle(x, top, r, pic.ball(light, dark, shade), 0)
    turn = f"translate({x} {top}) rotate({dice.randint(0, 25)}) scale({r / 10:.1f})"
    pic.path(SPOKES, "none", 0.22, ink=glint, alpha=0.4, transform=turn)
    for reach, dot, gap in ((0.97, 11, 0.435), (0.66, 6, 0.415)):
        pic.circle(x, top, r * reach, "none", dot, ink=glint, alpha=0.7, stroke_dasharray=f"0.1 {number(r * gap)}")
    pic.circle(x, top, r * 0.5, pic.glow("#ffdc8c", 0.8), 0)


def fallen_star(pic, x, y, size, turn):
    pic.ellipse(x, y, size * 4, size * 2.8, pic.glow("#ffcf6c", 0.5), 0)
    with pic.group(f"translate({x} {y}) rotate({turn})"):
        pic.path(soft_star(size), pic.ball(*GOLD), 0)


def night_sky(pic, dice):
    """Few stars are left up there."""
    pic.ellipse(640, 300, 760, 260, pic.glow("#ff9c9c", 0.8), 0)
    for _ in range(70):
        pic.circle(dice.randint(LEFT, RIGHT), dice.randint(0, 300), dice.uniform(1.5, 3.5), "#fff6d8", 0, alpha=0.8)
    for x, y, length in ((180, 40, 150), (1010, 96, 190), (1420, 30, 160), (-250, 110, 180)):
        pic.path(
            trace("M", x, y, "l", length, -length * 0.42, "l", 3, 8, "Z"),
            pic.slope((0, "#fff0b8", 0.9), (1, "#fff0b8", 0), angle=(0, 1, 1, 0)),
            0,
        )
        pic.circle(x, y + 3, 5, "#fffbe0", 0)


def great_lantern(pic):
    """It stands where the road comes in, and lights half the sky."""
    pic.ellipse(640, 440, 860, 420, pic.glow("#ff9cb8", 0.6), 0)
    pic.ellipse(640, 420, 330, 270, pic.glow("#ffe09c", 0.9), 0)
    with pic.group("translate(640 528) scale(0.88)"):
        pic.ellipse(10, -4, 190, 26, "#0b1030", 0, alpha=0.4)
        pic.stroke("M-34 -330 C-34 -388 34 -388 34 -330", INK, 20)
        pic.stroke("M-34 -330 C-34 -388 34 -388 34 -330", BRASS[1], 10)
        pic.path("M-96 -206 H96 L78 -36 H-78Z", pic.ball("#fff0b0", "#ffcc66", "#ee8636", 0.5, 0.56, 0.7), 7)
        pic.stroke("M-60 -204 L-49 -38 M60 -204 L49 -38", "#a8622c", 6)
        with pic.group("translate(0 -112)"):
            pic.circle(0, 0, 70, pic.glow("#ffffff", 0.8), 0)
            pic.path(soft_star(52), "#fffdf0", 5, ink="#f0a048")
            pic.stroke("M-13 -3 V1 M13 -3 V1 M-6 9 Q0 15 6 9", "#a8622c", 6)
        pic.path(
            "M-120 -200 C-100 -262 -60 -286 -34 -332 H34 C60 -286 100 -262 120 -200 Q0 -176 -120 -200Z",
            pic.slope("#7c6ab4", "#4a3c80", "#2f2860"),
            7,
        )
        pic.stroke("M-34 -322 C-50 -282 -66 -256 -74 -214 M34 -322 C50 -282 66 -256 74 -214", "#241c4c", 5, alpha=0.6)
        pic.box(-92, -40, 184, 24, 10, pic.slope(*BRASS), 7)
        pic.box(-112, -20, 224, 26, 10, pic.slope("#7c6ab4", "#3a3070"), 7)


def starlit_ground(pic, dice):
    """A band of light across the field, as there was one in the sky."""
    for i in range(11):
        x, y = LEFT + 180 * i, 1620 - 76 * i + dice.randint(-40, 40)
        pic.ellipse(x, y, 300, 150, pic.glow("#9ca8ff", 0.26), 0)
    for _ in range(80):
        x = dice.randint(LEFT, RIGHT)
        y = 1420 - x * 0.42 + dice.randint(-150, 150)
        pic.circle(x, round(y), dice.uniform(1.5, 3.5), "#e4e8ff", 0, alpha=0.7)
    great_lantern(pic)
    for x, y, size in ((236, 452, 13), (420, 498, 20), (868, 416, 10), (960, 492, 17), (1130, 446, 14)):
        fallen_star(pic, x, y, size, x % 60 - 30)


def sleeping_star(pic, dice, x, y):
    """It landed softly, and has slept ever since."""
    pic.ellipse(x, y - 6, 150, 106, pic.glow("#ffcf6c", 0.6), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(0, 18, 66, 24, "#141a4c", 0, alpha=0.55)
        with pic.group(f"translate(0 -12) rotate({dice.randint(-16, 16)})"):
            pic.path(soft_star(50), pic.ball(*GOLD), 0)
            pic.stroke("M-20 -2 Q-13 5 -6 -2 M6 -2 Q13 5 20 -2 M-4 9 Q0 13 4 9", "#94503c", 3.5)
            cheeks(pic, 0, 8, 21, 5, "#ff8c6c")
        pic.path("M-64 16 Q0 36 64 16 Q40 46 0 46 Q-40 46 -64 16Z", "#3c4a94", 0)


def stardust(pic, dice, x, y):
    for dx, dy, size in ((-26, -4, 15), (34, -12, 12), (10, 16, 19)):
        fallen_star(pic, x + dx, y + dy, size, dice.randint(0, 70))


def sky_pool(pic, dice, x, y):
    """Still enough to keep a few stars of its own."""
    pool(pic, dice, x, y, 70, ("#1c2470", "#5c74d8"))
    for dx, dy, size in ((-30, -6, 7), (8, 10, 5), (32, -8, 9)):
        pic.stamp(SPARKLE, "#fff6d8", x + dx, y + dy, size)


def drifting_seeds(pic, dice):
    for _ in range(16):
        x, y = dice.randint(LEFT, RIGHT), dice.randint(420, 1900)
        with pic.group(f"translate({x} {y}) rotate({dice.randint(-30, 40)})"):
            pic.stroke(
                "M0 0 V-22 M0 -22 L-12 -34 M0 -22 L-5 -38 M0 -22 L5 -38 M0 -22 L12 -34", "#e4e8ff", 2, alpha=0.75
            )
            pic.circle(0, 2, 3.5, "#ffe9a8", 0)


MOOD = Mood(
    name="LastLantern",
    stages=("last_lantern",),
    sky=("#10123c", "#4c3c8c", "#7c64c8"),
    ridges=("#8c68b4", "#6454a4", "#4c4894"),
    floor=("#5450a4", "#3e4c98", "#303c84", "#1a2050"),
    patches=("#6c80d0", "#222a68"),
    grass=("#7c8cdc", "#5868b8", "#28307c"),
    flowers=("#ffe9a8", "#ffffff", "#c8d0ff"),
    trees=(
        ("#1e2460", "#3c4894", "#6c7ccc", "#e0e6ff"),
        ("#2a2264", "#50449c", "#8478d0", "#ece0ff"),
        ("#1a2c64", "#34589c", "#5c8cd0", "#d8f0ff"),
    ),
    earth=("#aca6d2", "#b8b2de", "#9c96c4", "#807aae", "#d4d0ee", "#ffe2a0"),
    finds=(sleeping_star, stardust, sky_pool, stardust),
    motes="#ffd98c",
    tree=clock,
    has_bushes=False,
    horizon=HILLS,
    tuft=SPROUT,
    backdrop=night_sky,
    underfoot=starlit_ground,
    weather=drifting_seeds,
)


def starsnatcher(pic, frame):
    """A magpie who would rather walk than let go."""
    swing = sin(frame * pi / 2)
    coat, slate, scarf = ("#7478c4", "#302e68", "#181438"), ("#c4bce4", "#7c74a8", "#443c6c"), ("#ff9cb0", "#e0486c")
    pic.shadow(100, 190, 54, 12)
    feet(pic, 96, 186, 20, swing, slate, 0.95)
    with stride(pic, 96, 182, swing, 7, 5):
        with pic.group(f"translate(28 -30) rotate({number(34 + swing * 6)})"):
            for turn, length in ((24, 80), (-16, 92), (4, 112)):
                with pic.group(f"rotate({turn})"):
                    pic.ellipse(0, -length / 2, 13, length / 2, pic.slope("#6ce0d0", "#3470b4", "#28286c"), 6)
        pic.path(
            "M0 -146 C38 -146 52 -122 52 -94 C64 -60 60 0 0 0 C-60 0 -64 -60 -52 -94 C-52 -122 -38 -146 0 -146Z",
            pic.ball(*coat),
        )
        with pic.group(f"translate(-50 -108) rotate({number(swing * 12)})"):
            pic.path("M0 0 L-26 -14 L-20 0 L-28 10Z", pic.slope(*scarf), 5)
        pic.path("M-51 -116 Q0 -130 51 -116 Q56 -104 52 -92 Q0 -102 -52 -92 Q-56 -104 -51 -116Z", pic.slope(*scarf), 5)
        for _ in mirrored(pic):
            pic.path(
                "M46 -84 C70 -68 70 -24 32 -12 C18 -10 18 -28 28 -34 C38 -42 34 -60 36 -76 Q40 -86 46 -84Z",
                pic.slope("#fffdf2", "#fffdf2", "#3c6cb4", "#28286c"),
                5,
            )
        with pic.front():
            eyes(pic, 0, -108, 21, 15, (0, 3))
            pic.path("M-10 -95 Q0 -103 10 -95 Q7 -82 0 -74 Q-7 -82 -10 -95Z", pic.slope(*slate), 5)
            with pic.group(f"translate(0 -33) rotate({number(-swing * 8)})"):
                pic.circle(0, 0, 74, pic.glow("#ffd667", 0.7), 0)
                pic.path(soft_star(46), pic.ball(*GOLD), 5)
            for _ in mirrored(pic):
                pic.path("M48 -26 C44 -8 30 -8 16 -14 Q10 -22 20 -26 Q12 -36 26 -36 Q34 -38 48 -26Z", "#3c6cb4", 5)


def long_night(pic, frame):
    """She has swallowed all lanterns but one, and they keep her awake."""
    swing = sin(frame * pi / 2)
    breath = 1 + 0.015 * cos(frame * pi)
    fur = ("#8c8ce4", "#41409c", "#1c1a54")
    pic.shadow(198, 350, 150, 28, 0.42)
    feet(pic, 192, 342, 66, swing, ("#a49cf0", "#5450ac", "#241f60"), 2.3)
    with stride(pic, 192, 340, swing, 5, 1.6):
        for side in mirrored(pic):
            with pic.group(f"rotate({number(side * swing * 5)} 70 -250)"):
                pic.path("M52 -272 C96 -312 150 -282 154 -214 C156 -170 112 -160 98 -196 L70 -236Z", pic.ball(*fur), 8)
        pic.path(
            "M0 -308 C76 -308 94 -258 108 -214 C120 -176 152 -116 150 -74 C162 -50 152 -22 128 -20 "
            "C116 0 88 2 76 -10 C58 6 26 6 0 -6 C-26 6 -58 6 -76 -10 C-88 2 -116 0 -128 -20 "
            "C-152 -22 -162 -50 -150 -74 C-152 -116 -120 -176 -108 -214 C-94 -258 -76 -308 0 -308Z",
            pic.slope("#34348c", "#4a44a4", "#7c58b8", "#c87cb0"),
            8,
        )
        pic.path(
            "M-122 -36 C-146 -46 -148 -66 -142 -78 C-140 -116 -116 -170 -100 -210 C-86 -256 -68 -299 0 -299",
            "none",
            6,
            ink=pic.slope((0, "#d4d0ff", 0.8), (1, "#d4d0ff", 0), angle=(0, 0, 1, 0)),
        )
        if pic.is_from_behind:
            milky_way(pic)
        with pic.front():
            belly(pic, breath, swing)
        for x, y, size in ((-128, -244, 10), (130, -216, 7), (-82, -168, 7), (-100, -34, 8), (52, -278, 9)):
            pic.stamp(SPARKLE, "#fff6d8", x, y, size)
        with pic.front():
            pic.path("M-16 -290 A22 22 0 1 0 16 -290 A18 18 0 0 1 -16 -290Z", pic.slope(*GOLD), 5)
            tired_eyes(pic)
            pic.ellipse(0, -196, 10, 7, INK, 0)
            pic.ellipse(0, -176, 13, 10 + abs(swing) * 2, "#3a1540", 5)
            pic.ellipse(0, -171, 7, 4, "#ff8f9a", 0)
            cheeks(pic, 0, -186, 66, 13, "#ff9ac0")
            for side in mirrored(pic):
                with pic.group(f"translate(0 {number(swing * side * 4)})"):
                    pic.path(
                        "M102 -152 C134 -158 158 -116 146 -82 C136 -50 96 -42 72 -56 C50 -72 62 -104 88 -102 C102 -106 78 -148 102 -152Z",
                        pic.ball(*fur),
                        8,
                    )
                    pic.stroke("M66 -76 L80 -78 M72 -62 L84 -66", INK, 5)


def milky_way(pic):
    """Down her back, where few ever see it."""
    for x, y, r in ((44, -232, 56), (20, -180, 74), (-8, -130, 82), (-40, -84, 70)):
        pic.circle(x, y, r, pic.glow("#ffd8ff", 0.36), 0)
    for x, y, size in ((56, -238, 8), (30, -214, 13), (6, -190, 7), (2, -146, 15), (-34, -128, 8), (-46, -90, 12)):
        pic.stamp(SPARKLE, "#fff6d8", x, y, size)
    pic.circle(0, -36, 26, pic.ball("#ffe0f0", "#d48cc8", "#84549c"), 8)


def belly(pic, breath, swing):
    with pic.group(f"translate(0 -76) scale({breath:.3f})"):
        pic.ellipse(0, 0, 84, 66, pic.ball("#fff0b4", "#ffb45c", "#a4509c", 0.5, 0.5, 0.56), 0)
        for x, y, turn in ((-38, 4, -16), (2, -22, 6), (40, 8, 20)):
            with pic.group(f"translate({x} {y}) rotate({number(turn + swing * 6)})"):
                pic.path("M-13 -10 H13 L10 20 H-10Z", "#fffbe0", 0)
                pic.path("M-18 -9 L0 -26 L18 -9Z M-13 19 H13 V25 H-13Z", "#7c3c74", 0)


def tired_eyes(pic):
    """They burn, if only she could keep them open."""
    for _ in mirrored(pic):
        pic.circle(44, -222, 40, pic.glow("#ffb93c", 0.9), 0)
        pic.ellipse(44, -222, 27, 28, pic.ball("#fffbe0", "#ffd25c", "#f08a2a"), 7)
        pic.ellipse(42, -214, 9, 13, "#3a1530", 0)
        pic.path("M16 -226 C15 -262 73 -262 72 -220 Q44 -238 16 -226Z", "#5a52b8", 7)


FIGURES = {"Starsnatcher": (216, starsnatcher), "LongNight": (MASTER, long_night)}
