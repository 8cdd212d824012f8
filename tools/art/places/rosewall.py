"""A garden of clipped hedges and far too many roses, late on a golden day."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import BRASS, INK, IRON, IVORY
from scenery import leafy
from stages import HEIGHT, LEFT, RIGHT, Mood
from svg import blob, number, polar, star, trace

CLIPPED = (
    "M-0.56 0 V-0.56 Q-0.56 -0.62 -0.5 -0.62 H-0.14 C-0.34 -0.74 -0.24 -1 0 -1 C0.24 -1 0.34 -0.74 0.14 -0.62 "
    "H0.5 Q0.56 -0.62 0.56 -0.56 V0Z"
)
LEAFY = (  # a hedge from above
    f"M-1 0 a0.1 0.3 0 0 1 0 -0.45 0.1 0.3 0 0 1 0 -0.45 {'a0.18 0.18 0 0 1 0.333 0 ' * 6}"
    f"a0.1 0.3 0 0 1 0 0.45 0.1 0.3 0 0 1 0 0.45 {'a0.18 0.18 0 0 1 -0.333 0 ' * 6}Z"
)
RED = ("#8c1c3c", "#d8344c", "#ff8c84")
PINK = ("#b43c74", "#f078a4", "#ffc8d8")
CREAM = ("#d89058", "#ffd89c", "#fffbe8")


def roses(pic, places, colors):
    """All of one colour; `places` are x, y and radius."""
    shade, body, light = colors
    for part, up, color in ((1, 0, shade), (0.84, 0.1, body), (0.56, 0.2, light), (0.4, 0.1, body)):
        rings = []
        for x, y, r in places:
            half_a_ring = ("a", r * part, r * part, 0, 1, 0)
            rings += ["M", x - r * part, y - r * up, *half_a_ring, r * part * 2, 0, *half_a_ring, -r * part * 2, 0]
        pic.path(trace(*rings), color, 0)


def hedge(pic, dice, x, y, size, tone):
    """Clipped to a block, so that they stand as a wall. Some have a ball on top, and some a shoot at their foot."""
    shade, front, top, light = tone
    x, y, half, rim = round(x + dice.uniform(-20, 16)), round(y), size * dice.uniform(0.8, 0.98), round(y - size * 0.76)
    pic.ellipse(x + size * 0.24, y - size * 0.02, half, size * 0.28, "#0b1626", 0, alpha=0.34)
    pic.box(
        x - half, rim - size * 0.3, half * 2, y - rim + size * 0.3, size * 0.16, pic.slope((0.3, front), (1, shade)), 0
    )
    pic.stamp(LEAFY, pic.slope(light, top), x, rim, half, size * 0.6)
    if dice.random() < 0.24:
        middle = rim - size * 0.26
        pic.ellipse(x + size * 0.14, middle + 4, size * 0.56, size * 0.2, shade, 0, alpha=0.5)
        for dx, dy, r, color in ((0, -0.4, 0.56, front), (-0.05, -0.46, 0.46, top), (-0.14, -0.58, 0.26, light)):
            pic.path(leafy(dice, x + dx * size, middle + dy * size, r * size, 9, 1), color, 0)
    if dice.random() < 0.28:
        for dx, dy, r, color in ((0.8, -0.14, 0.3, front), (0.76, -0.2, 0.22, top)):
            pic.path(leafy(dice, x + dx * size, y + dy * size, r * size, 7), color, 0)
    places = []
    for dx in (-0.56, 0, 0.56):
        along, up, r = dx + dice.uniform(-0.12, 0.12), dice.uniform(0.16, 0.5), dice.uniform(0.13, 0.19)
        places.append((x + along * size, y - up * size, r * size))
    roses(pic, places, dice.choice((RED, PINK, CREAM, PINK)))


def sunset(pic, _):
    pic.circle(380, 130, 300, pic.glow("#fffbd8", 0.9), 0)
    pic.circle(380, 130, 60, "#fffbe4", 0)


def lawn(pic, _):
    """Mown this morning, both ways, and now the low sun lies on it."""
    pic.ellipse(460, 640, 900, 620, pic.glow("#ffe070", 0.75), 0)
    stripe = pic.slope((0, "#f4f89c", 0), (0.1, "#f4f89c", 0.11))
    for slant in (-1500, 1500):
        for x in range(LEFT - 1500, RIGHT + 1500, 260):
            pic.polygon([(x, 400), (x + 130, 400), (x + 130 + slant, HEIGHT), (x + slant, HEIGHT)], stripe, 0)


def urn(pic, dice, x, y):
    pic.ellipse(x + 8, y + 2, 34, 11, "#0b1220", 0, alpha=0.35)
    pic.stamp(
        "M-0.7 0 L-0.5 -0.2 L-0.2 -0.3 C-0.24 -0.5 -0.8 -0.6 -0.9 -1.3 H0.9 C0.8 -0.6 0.24 -0.5 0.2 -0.3 "
        "L0.5 -0.2 L0.7 0Z",
        pic.slope("#fffbe8", "#d0b898", "#8c7078", angle=(0, 0, 1, 0.4)),
        x,
        y,
        30,
    )
    pic.path(leafy(dice, x, y - 52, 30, 8, 0.7), "#3c7048", 0)
    places = [
        (x + dx, y + dy, r) for dx, dy, r in ((-9, -65, 10), (11, -67, 10), (-19, -50, 11), (19, -52, 11), (0, -46, 12))
    ]
    roses(pic, places, dice.choice((RED, PINK, CREAM)))


def cone(pic, _, x, y):
    """A yew, cut to a point."""
    pic.ellipse(x + 10, y, 38, 12, "#0b1220", 0, alpha=0.35)
    pic.box(x - 5, y - 14, 10, 16, 2, "#6c4434", 0)
    shape = "M0 -1 C0.16 -0.9 0.46 -0.3 0.44 -0.1 Q0 0.1 -0.44 -0.1 C-0.46 -0.3 -0.16 -0.9 0 -1Z"
    pic.stamp(shape, pic.slope("#b0c85c", "#548048", "#2c5444", angle=(0, 0, 1, 0.3)), x, y - 8, 70, 92)


def petals(pic, dice):
    for _ in range(80):
        x, y, turn = dice.randint(LEFT, RIGHT), dice.randint(300, 2600), dice.randint(0, 180)
        with pic.group(f"translate({x} {y}) rotate({turn})"):
            pic.stamp(
                "M-1 0 C-0.6 -0.9 0.6 -0.9 1 0 C0.4 0.5 -0.4 0.5 -1 0Z",
                dice.choice(("#ffb4c8", "#f078a4", "#fff0e0")),
                0,
                0,
                8,
            )


def rose_hedges(pic, dice):
    for x, y, size, tone in ((430, 450, 90, 1), (820, 450, 90, 0), (300, 510, 112, 0), (930, 510, 112, 1)):
        hedge(pic, dice, x, y, size, MOOD.trees[tone])


MOOD = Mood(
    name="Rosewall",
    stages=("rosewall_maze",),
    sky=("#b07cb0", "#ffc08c", "#fff0a8"),
    ridges=("#c8a870", "#8ca060", "#588050"),
    floor=("#a4b858", "#88a850", "#689048", "#2c4c40"),
    patches=("#e4e078", "#3c7048"),
    grass=("#c4d46c", "#5c8848"),
    flowers=("#fffbe8", "#ffb4c8", "#ffe47c"),
    trees=(
        ("#1c4440", "#2c6448", "#5c9450", "#a0c060"),
        ("#20403c", "#38603c", "#70904c", "#b8c464"),
    ),
    earth=("#ecd4c0", "#f6e2d0", "#dcc0b0", "#bca098", "#fff6ea", "#d0b0a8"),
    finds=(urn, cone, urn, cone),
    motes="#fff0a0",
    tree=hedge,
    has_bushes=False,
    horizon=CLIPPED,
    backdrop=sunset,
    underfoot=lawn,
    weather=petals,
    landmarks=rose_hedges,
)


def quilled(pic, y, r, quills, line):
    """A hedgehog's back: all that is seen of one from behind."""
    pic.polygon(star(0, y, 15, r, r * 0.72), pic.ball(*quills), line)
    for count, reach in ((9, 0.56), (5, 0.26)):
        for i in range(count):
            tip_x, tip_y = polar(0, y, r * reach, i * 360 / count)
            with pic.group(f"translate({number(tip_x)} {number(tip_y)}) rotate({number(i * 360 / count)})"):
                pic.stamp("M-0.5 0.6 L0 -1 L0.5 0.6 L0 0.2Z", quills[2], 0, 0, r * 0.14)


def thornhopper(pic, frame):
    """A hedgehog who found two bed springs, and has hardly touched the ground since."""
    swing = sin(frame * pi / 2)
    flight = abs(swing)
    quills, skin = ("#ffbc84", "#d06c40", "#7c3038"), ("#fffbe8", "#ffe0b4", "#d09c74")
    pic.shadow(98, 178, 46 - flight * 10, 11)
    foot, hip = 174 - flight * 11, 140 - flight * 27
    for side in (-1, 1):
        x = 96 + side * 24
        coil = [(x + side * swing * 3, foot)]
        coil += [(x + (13, -13)[i % 2], foot + (hip - foot) * (i + 0.5) / 6) for i in range(6)]
        line = trace("M", *coil[0], "L", *(number for point in coil[1:] for number in point))
        pic.stroke(line, INK, 13)
        pic.stroke(line, "#dcecf8", 5)
        pic.ellipse(x, foot, 19, 8, pic.ball(*BRASS), 5)
    with pic.group(f"translate(96 {number(hip)}) rotate({number(swing * 7)}) scale(1.1)"):
        quilled(pic, -40, 60, quills, 5)
        for side in (-1, 1):
            pic.circle(side * 29, -66, 10, pic.ball(*skin), 5)
        with pic.front():
            pic.path(
                "M0 -62 C14 -76 42 -62 40 -36 C38 -12 20 -2 0 -2 C-20 -2 -38 -12 -40 -36 C-42 -62 -14 -76 0 -62Z",
                pic.ball(*skin),
                5,
            )
            eyes(pic, 0, -40, 17, 12, (0, 2))
            cheeks(pic, 0, -20, 27, 7)
            pic.ellipse(0, -22, 7, 5, "#54243c", 0)
            pic.stroke("M-8 -13 Q0 -6 8 -13", INK, 4)


def bloom(pic, x, y, r):
    """The duke's own rose, large enough for petals."""
    pic.path(blob(x, y, [r, r * 0.87] * 7), pic.ball(*RED[::-1]), 6)
    with pic.group(f"translate({x} {y}) scale({r / 20:.2f})"):
        pic.stroke("M-11 3 C-14 -12 8 -16 11 -3 C12 8 -4 11 -5 2 C-5 -4 3 -5 4 0", RED[0], 3.5)


def briar_duke(pic, frame):
    """He says that the maze is his. Nobody who asked for proof got past his ruff."""
    swing = sin(frame * pi / 2)
    quills, skin = ("#e8b08c", "#a05c54", "#542c48"), ("#fffbe8", "#f8dcb8", "#c08c74")
    steel = ("#c8ecb0", "#3f9070", "#1c4854")
    pic.shadow(198, 350, 122, 27, 0.42)
    feet(pic, 192, 342, 50, swing * 1.3, BRASS, 2.1)
    with stride(pic, 192, 340, swing, 10, 3):
        for y, side in ((-96, 1), (-128, -1), (-158, 1)):
            pic.polygon([(138, y + 10), (138 + side * 20, y - 12), (138, y - 8)], "#8cc05c", 5)
        for color, line in ((INK, 17), ("#5c9450", 7)):
            pic.stroke("M134 0 C126 -70 142 -120 138 -186", color, line)
        bloom(pic, 138, -202, 29)
        pic.polygon(star(0, -212, 17, 113, 78), pic.ball(*quills), 7)
        pic.path("M-66 -140 C-98 -96 -106 -40 -96 -12 C-60 8 60 8 96 -12 C106 -40 98 -96 66 -140Z", pic.ball(*steel), 8)
        pic.stroke("M0 -90 V-40 M-40 -90 Q-46 -60 -40 -36 M40 -90 Q46 -60 40 -36", steel[2], 5, alpha=0.7)
        for x in (-76, -50, 50, 76):
            y = -18 - abs(x) * 0.16
            pic.polygon([(x - 9, y), (x, y - 27), (x + 9, y)], pic.slope(*IVORY), 5)
        for color, line in ((INK, 21), (BRASS[1], 9)):
            pic.stroke("M-93 -29 Q0 -1 93 -29", color, line)
        with pic.front():
            bloom(pic, 0, -22, 22)
        for side in (-1, 1):
            with pic.group(f"translate({side * 94} -100) rotate({number(swing * 8)})"):
                pic.circle(side * 32, 52, 21, pic.ball(*skin), 7)
                pic.polygon(star(side * 8, 4, 8, 42, 27, 22), pic.ball(*steel), 7)
        folds = [polar(0, 0, 1, i * 18 + 9) for i in range(20)]
        pic.path(blob(0, -134, [106, 90] * 10, 0.46), pic.ball("#ffffff", "#fbf4fb", "#b8a8cc"), 7)
        pic.stroke(
            trace(*(part for x, y in folds for part in ("M", x * 56, -134 + y * 26, "L", x * 86, -134 + y * 39))),
            "#b0a0c8",
            5,
        )
        quilled(pic, -208, 88, quills, 7)
        for _ in mirrored(pic):
            pic.circle(56, -250, 17, pic.ball(*skin), 7)
        with pic.front():
            pic.path(
                "M0 -238 C24 -264 70 -238 68 -194 C66 -158 32 -138 0 -138 C-32 -138 -66 -158 -68 -194 "
                "C-70 -238 -24 -264 0 -238Z",
                pic.ball(*skin),
                7,
            )
            glare(pic, -202, 32, 17)
            for _ in mirrored(pic):
                pic.path(
                    "M0 -160 C14 -172 30 -152 42 -160 Q50 -166 44 -176 C62 -172 58 -142 34 -140 "
                    "C18 -138 6 -144 0 -152Z",
                    "#542c48",
                    0,
                )
            pic.ellipse(0, -172, 14, 11, pic.ball(*IRON), 6)


FIGURES = {"Thornhopper": (192, thornhopper), "BriarDuke": (MASTER, briar_duke)}
