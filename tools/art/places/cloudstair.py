"""Steps of cloud, up to a moon that is nearer than it should be. Sheep live here."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import INK
from scenery import lobed, uneven
from stages import LEFT, RIGHT, Mood
from svg import blob, number, ring, star, trace

CLOUD = (
    "M-1 0.06 C-1.36 -0.1 -1.3 -0.62 -0.92 -0.6 C-0.96 -1.06 -0.4 -1.24 -0.16 -0.98 "
    "C0.1 -1.4 0.8 -1.2 0.74 -0.72 C1.2 -0.84 1.4 -0.16 1 0.06 Q0 0.24 -1 0.06Z"
)
BANK = (  # a distant one
    "M-0.62 0 C-0.66 -0.2 -0.5 -0.3 -0.36 -0.24 C-0.34 -0.46 0 -0.5 0.08 -0.3 "
    "C0.2 -0.42 0.42 -0.34 0.4 -0.18 C0.54 -0.22 0.64 -0.1 0.62 0Z"
)
CURL = "M-1.1 0 C-1.2 -0.6 -0.5 -0.8 -0.3 -0.4 C-0.2 -1 0.6 -1 0.6 -0.4 C1 -0.6 1.3 -0.1 1 0Z"


def cloud(pic, dice, x, y, size, tone):
    """Heaped on another, as soft as it looks."""
    shade, dark, middle, light = tone
    side = dice.choice((-1, 1))
    pic.ellipse(x + size * 0.16, y, size * 1.08, size * 0.34, "#2c2460", 0, alpha=0.28)
    for dx, dy, part, fill in (
        (0, 0, 0.86, pic.slope(middle, dark, shade)),
        (0.1, -0.56, 0.64, pic.slope(light, middle, dark)),
        (-0.1, -1.04, 0.4, pic.slope("#ffffff", light, middle)),
    ):
        pic.stamp(CLOUD, fill, x + side * dx * size, y + dy * size, side * part * size, part * size)


def moon(pic, dice):
    stars = []
    for _ in range(90):
        stars += ["M", dice.randint(LEFT, RIGHT), dice.randint(0, 250), "h", 0.1]
    pic.stroke(trace(*stars), "#fff8e0", 5, alpha=0.85)
    x, y, r = 800, 196, 190
    pic.circle(x, y, 420, pic.glow("#ffe8d0", 0.9), 0)
    pic.circle(x, y, r, pic.ball("#fffdf0", "#fff0c8", "#f0c0b8"), 0)
    for dx, dy, size in ((-110, -60, 26), (70, -110, 34), (128, -16, 20), (-64, -128, 14), (-20, 40, 22)):
        pic.ellipse(x + dx, y + dy, size, size * 0.8, "#e8b8b0", 0, alpha=0.45)


def steps(pic, dice):
    """Each a bank of cloud that rises out of the shade of the next."""
    for y in range(520, 2500, 176):
        brim, x = [], LEFT - dice.randint(0, 90)
        start = x
        while x < RIGHT:
            width = dice.choice((60, 90, 130, 180)) + dice.randint(0, 30)
            brim += ["a", width * 0.52, width * 0.4, 0, 0, 1, width, dice.randint(-10, 10)]
            x += width
        edge = trace("M", start, y, *brim, "V", y + 150, "H", start, "Z")
        for drop, color, alpha in ((-14, "#483c94", 0.2), (0, "#f4dcfc", 0.6)):
            pic.path(edge, pic.slope((0, color, alpha), (0.9, color, 0)), 0, transform=f"translate(0 {drop})")


def gap(pic, dice, x, y):
    """A hole in the cloud. There is more sky below."""
    shape = uneven(dice, 64, 9, 0.12)
    pic.path(blob(x, y - 5, [r + 12 for r in shape], 0.58), "#fff0fc", 0, alpha=0.7)
    pic.path(blob(x, y, shape, 0.54), pic.slope("#241c54", "#5c4ca8"), 0)
    for dx, dy, r in ((-30, 2, 7), (6, -14, 5), (30, 6, 8), (-4, 16, 4)):
        pic.polygon(star(x + dx, y + dy, 4, r, r * 0.36), "#fff0b4", 0)


def cotton(pic, dice, x, y):
    """Cloudlets that haven't let go yet."""
    for dx, dy, size in ((-26, 0, 15), (22, 10, 13), (2, -4, 19)):
        pic.stroke(trace("M", x + dx, y + dy + 12, "q", 5, -18, 0, -size * 2), "#8c84d0", 4)
        pic.stamp(CLOUD, pic.slope("#ffffff", "#ffd8ec"), x + dx, y + dy - size * 1.6, size)


def ladder(pic, dice, x, y):
    """Somebody climbed up here."""
    gap(pic, dice, x, y)
    pic.stroke(trace("M", x - 15, y + 8, "l", 4, -86, "m", 28, 86, "l", -3, -86), "#c88c74", 7)
    pic.stroke(trace("M", x - 14, y - 12, "h", 29, "m", -28, -22, "h", 28, "m", -27, -22, "h", 27), "#f0bc94", 6)


def lamp(pic, x, y):
    """A shepherd's crook with a star on it."""
    pic.ellipse(x, y + 10, 330, 250, pic.glow("#ffe8a0", 0.6), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(8, 2, 32, 10, "#2c2460", 0, alpha=0.4)
        crook = "M0 0 C4 -60 -6 -110 -2 -164 C2 -208 54 -208 50 -166 C48 -154 38 -152 34 -160"
        pic.stroke(crook, INK, 16)
        pic.stroke(crook, "#d8ccf8", 8)
        pic.circle(42, -112, 96, pic.glow("#ffe890", 0.95), 0)
        pic.stroke("M44 -154 V-136", INK, 4)
        pic.polygon(star(42, -110, 5, 32, 17), pic.ball("#ffffff", "#ffe88c", "#f8a83c"), 6)


MOOD = Mood(
    name="Cloudstair",
    stages=("cloudstair",),
    sky=("#2c2c6c", "#8474c8", "#ffc8d8"),
    ridges=("#b8a0e0", "#a08cd8", "#8c7ccc"),
    floor=("#a494dc", "#9888d4", "#8478c4", "#544c94"),
    patches=("#f0b8dc", "#6c68bc"),
    grass=("#d4c0f4", "#c4b0ec", "#7068b8"),
    flowers=("#fff0b4", "#ffffff", "#ffd0e6"),
    trees=(
        ("#7468b8", "#a48cd4", "#e0b8e8", "#fff0f4"),
        ("#6470c0", "#8c9ce0", "#bcd0f8", "#f4fcff"),
        ("#9068b0", "#d094cc", "#f8c4d8", "#fff4e8"),
    ),
    earth=("#f0dcd8", "#f8e8e0", "#e4ccd0", "#d4b8c8", "#ffffff", "#f0c8a8"),
    finds=(ladder, cotton, gap, cotton),
    motes="#fff0b4",
    tree=cloud,
    has_bushes=False,
    horizon=BANK,
    tuft=CURL,
    lamp=lamp,
    backdrop=moon,
    underfoot=steps,
)


def fleece(width, height, curls, turn=0):
    """Curls of wool around the middle."""
    return lobed([(x * width, y * height) for x, y in ring(0, 0, curls, 1, turn)])


def nimbling(pic, frame):
    """The lamb of a cloud. It flies because nobody told it otherwise."""
    beat, bob = (1, 0.3, -0.7, 0.3)[frame], (0, -5, -8, -4)[frame]
    wool, skin = ("#ffffff", "#dcecff", "#8ca4e4"), ("#ffe8dc", "#fcc0bc", "#b86c90")
    pic.shadow(106, 190, 46, 10, 0.26)
    with pic.group(f"translate(104 {92 + bob})"):
        for x, swing in ((-34, 1), (-13, -1), (13, 1), (34, -1)):
            with pic.group(f"translate({x} 40) rotate({number(swing * beat * 16)})"):
                pic.box(-7, -8, 14, 32, 7, pic.ball(*skin), 5)
        pic.path(fleece(66, 46, 11, 16), pic.ball(*wool))
        for _ in mirrored(pic):
            with pic.group(f"translate(34 -8) rotate({number(-14 - beat * 26)})"):
                pic.path("M-6 -8 C14 -26 48 -22 52 -4 C46 14 14 16 -6 8Z", pic.ball(*skin), 5)
        with pic.front():
            pic.path("M0 -30 C30 -30 42 -10 38 10 C34 34 -34 34 -38 10 C-42 -10 -30 -30 0 -30Z", pic.ball(*skin), 5)
        pic.path(fleece(30, 16, 7), pic.ball(*wool), 5, transform="translate(0 -37)")
        with pic.front():
            eyes(pic, 0, -2, 18, 12)
            cheeks(pic, 0, 14, 28, 7)
            pic.stroke("M-6 15 Q0 21 6 15", INK, 4)


def moon_ram(pic, frame):
    """The nimblings' shepherd. He wears a moon on either side."""
    swing = sin(frame * pi / 2)
    wool, skin = ("#ffffff", "#d4d0fc", "#7468c0"), ("#8c80d8", "#4c3f98", "#241c54")
    pic.shadow(198, 350, 140, 28, 0.42)
    feet(pic, 192, 342, 64, swing, skin, 2.1)
    with stride(pic, 192, 336, swing, 10, 3):
        for side in (-1, 1):
            pic.circle(side * 110, -206, 76, pic.glow("#ffe890", 0.6), 0)
        pic.path(fleece(124, 90, 13, 14), pic.ball(*wool), 8, transform="translate(0 -102)")
        for _ in mirrored(pic):
            pic.path(
                "M50 -252 A70 70 0 1 1 92 -138 A60 60 0 0 0 50 -252Z", pic.ball("#ffffff", "#ffeca4", "#eca05c"), 8
            )
            for x, y, r in ((112, -256, 9), (151, -222, 10), (150, -180, 6)):
                pic.ellipse(x, y, r, r * 0.85, "#eca05c", 0, alpha=0.45)
        with pic.front():
            pic.path(
                "M0 -236 C60 -236 84 -200 78 -156 C72 -110 56 -44 0 -44 "
                "C-56 -44 -72 -110 -78 -156 C-84 -200 -60 -236 0 -236Z",
                pic.ball(*skin),
                8,
            )
        pic.path(fleece(58, 30, 9), pic.ball(*wool), 7, transform="translate(0 -232)")
        with pic.front():
            glare(pic, -162, 38, 20)
            pic.path(
                "M0 -110 C34 -110 44 -92 42 -76 C38 -50 -38 -50 -42 -76 C-44 -92 -34 -110 0 -110Z", pic.ball(*wool), 6
            )
            pic.path("M-17 -100 Q0 -106 17 -100 Q12 -84 0 -82 Q-12 -84 -17 -100Z", "#ff9cb4", 5)
            pic.stroke("M0 -82 V-74 M-15 -66 Q-4 -76 0 -74 Q4 -76 15 -66", INK, 5)


FIGURES = {"Nimbling": (208, nimbling), "MoonRam": (MASTER, moon_ram)}
