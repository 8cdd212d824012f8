"""The ground of the first stage. Scenery has no outlines, so whatever plays stands out."""

from random import Random

from palette import INK
from svg import Picture, blob, polar, trace

WIDTH, HEIGHT = 1242, 2688
NIGHT = "#141b2b"  # the forest beyond the picture's edge

# Where the wood opens for a path that winds from the left edge to the right one: side, height.
GATES = ((0, 620), (WIDTH, 1460))

TREES = (  # shade, body, light, glint
    ("#17333a", "#234a4c", "#356659", "#67986c"),
    ("#1b3040", "#29485a", "#3d6668", "#72a083"),
    ("#2a2744", "#413a5f", "#5f5377", "#a3828c"),
)


def uneven(dice, r, count=9, by=0.14):
    return [r * dice.uniform(1 - by, 1 + by) for _ in range(count)]


def leafy(dice, x, y, r, lobes=9, squash=0.88):
    """A crown of round lobes."""
    turn = dice.uniform(0, 40)
    corners = [
        polar(0, 0, r * dice.uniform(0.84, 0.96), turn + (i + dice.uniform(-0.2, 0.2)) * 360 / lobes)
        for i in range(lobes)
    ]
    corners = [(x + dx, y + dy * squash) for dx, dy in corners]
    steps = ["M", *corners[-1]]
    for (x1, y1), (x2, y2) in zip(corners[-1:] + corners, corners):
        bulge = ((x2 - x1) ** 2 + (y2 - y1) ** 2) ** 0.5 * 0.56
        steps += ["A", bulge, bulge, 0, 0, 1, x2, y2]
    return trace(*steps, "Z")


def tree(pic, dice, x, y, size, tone):
    """Layers of leaves, each smaller, lighter and nearer to the light."""
    pic.ellipse(x + size * 0.2, y - size * 0.1, size * 1.05, size * 0.5, "#0b1626", 0, alpha=0.38)
    for dx, dy, r, color in zip((0.04, -0.04, -0.14, -0.24), (-0.8, -0.96, -1.14, -1.3), (1, 0.84, 0.6, 0.3), tone):
        pic.path(leafy(dice, x + dx * size, y + dy * size, r * size), color, 0)


def bush(pic, dice, x, y, size, tone):
    pic.ellipse(x + size * 0.2, y + size * 0.4, size * 1.1, size * 0.45, "#0b1626", 0, alpha=0.35)
    for dx, dy, r, color in zip((0, -0.06, -0.18, -0.28), (0, -0.12, -0.26, -0.4), (1, 0.8, 0.5, 0.2), tone):
        pic.path(leafy(dice, x + dx * size, y + dy * size, r * size, 7, 0.74), color, 0)


PINE = (  # a distant pine, 1 wide and 1 high
    "M-0.5 0 Q-0.2 -0.1 -0.24 -0.34 L-0.38 -0.28 Q-0.15 -0.4 -0.16 -0.66 L-0.25 -0.58 Q-0.1 -0.7 0 -1 "
    "Q0.1 -0.7 0.25 -0.58 L0.16 -0.66 Q0.15 -0.4 0.38 -0.28 L0.24 -0.34 Q0.2 -0.1 0.5 0Z"
)
TUFT = "M-1 -0.7 Q-0.4 -0.5 0 0 Q0 -1 0.15 -1.3 Q0.3 -0.5 0.2 0 Q0.6 -0.5 1.2 -0.6 Q0.8 0 0.1 0.2Z"


def mushroom(pic, x, y, size, cap):
    pic.ellipse(x + size * 0.2, y, size * 0.9, size * 0.3, "#0b1220", 0, alpha=0.35)
    pic.stamp("M-0.22 0 L-0.16 -1 L0.16 -1 L0.24 0Z", "#d9c7b4", x, y, size)
    pic.stamp("M-0.8 -0.7 C-0.7 -1.7 0.7 -1.7 0.8 -0.7 Q0 -0.45 -0.8 -0.7Z", pic.ball(*cap), x, y, size)
    pic.circle(x - size * 0.28, y - size * 1.08, size * 0.14, "#fff3dc", 0)
    pic.circle(x + size * 0.22, y - size * 0.95, size * 0.1, "#fff3dc", 0)


def stone(pic, dice, x, y, size):
    pic.ellipse(x + size * 0.2, y + size * 0.3, size * 1.1, size * 0.55, "#0b1220", 0, alpha=0.3)
    pic.path(blob(x, y, uneven(dice, size, 7), 0.72), "#485a6c", 0)
    pic.path(blob(x - size * 0.14, y - size * 0.14, uneven(dice, size * 0.72, 7), 0.66), "#6b7f8c", 0)


def lantern(pic, x, y):
    """A lantern on a crooked post, with the light it throws on the ground."""
    pic.ellipse(x, y + 10, 330, 250, pic.glow("#ffb85a", 0.5), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(8, 2, 34, 10, "#0b1220", 0, alpha=0.45)
        pic.path(
            "M-8 2 C-6 -60 -10 -110 -6 -168 C-4 -190 22 -194 40 -184 "
            "L38 -174 C24 -180 8 -180 7 -166 C4 -110 8 -60 10 2Z",
            pic.slope("#8a5d4a", "#4a3040", angle=(0, 0, 1, 0)),
            4,
        )
        pic.circle(38, -132, 90, pic.glow("#ffd071", 0.9), 0)
        pic.stroke("M38 -178 L38 -164", INK, 4)
        pic.path("M20 -160 L56 -160 L62 -112 L50 -98 L26 -98 L14 -112Z", pic.ball("#fffbe0", "#ffd667", "#f2903a"), 5)
        pic.stroke("M32 -158 L28 -100 M44 -158 L48 -100", "#a85a2a", 3)
        pic.path("M14 -158 L38 -176 L62 -158Z", pic.slope("#9a6a50", "#5a3844"), 5)


def draw_dusk(pic, dice):
    """The last light above the trees, row behind row."""
    pic.box(
        0,
        0,
        WIDTH,
        HEIGHT,
        0,
        pic.slope(
            (0, "#4b4468"), (0.1, "#8c5f7c"), (0.16, "#3e5a62"), (0.4, "#47706a"), (0.7, "#3d6460"), (1, "#25404a")
        ),
        0,
    )
    pic.ellipse(380, 150, 620, 330, pic.glow("#ffb27a", 0.75), 0)
    for foot, step, low, high, color in (
        (300, 82, 130, 230, "#77597c"),
        (340, 98, 120, 220, "#514c70"),
        (390, 118, 110, 200, "#344a60"),
    ):
        for x in range(-10, WIDTH + step, step):
            pic.stamp(PINE, color, x, foot, step * 1.25, dice.uniform(low, high))
        pic.box(0, foot - 1, WIDTH, 60, 0, color, 0)
        pic.box(0, foot - 70, WIDTH, 74, 0, pic.slope((0, color, 0), (0.8, color, 1)), 0)  # mist at their feet


def draw_floor(pic, dice):
    """Moss in broad, quiet patches, with grass and flowers."""
    pic.path(
        f"M0 400 C180 340 420 368 640 350 C860 334 1080 372 {WIDTH} 390 L{WIDTH} {HEIGHT} L0 {HEIGHT}Z",
        pic.slope("#4d7a70", "#4a7568", "#3f6a62", "#2c4b52"),
        0,
    )
    for x, y, r, color, alpha in (
        (330, 800, 420, "#86b98a", 0.42),
        (900, 1080, 460, "#86b98a", 0.36),
        (360, 1440, 430, "#86b98a", 0.34),
        (880, 620, 330, "#24494e", 0.5),
        (760, 1500, 340, "#24494e", 0.42),
        (240, 1120, 300, "#24494e", 0.42),
        (620, 2150, 700, "#1f3d47", 0.55),
    ):
        pic.ellipse(x, y, r, r * 0.66, pic.glow(color, alpha), 0)

    for _ in range(64):
        x, y = dice.uniform(110, WIDTH - 110), dice.uniform(440, HEIGHT - 80)
        color = dice.choice(("#74a985", "#659a7a", "#2f5657", "#2b5052"))
        for _ in range(dice.randint(2, 4)):
            pic.stamp(TUFT, color, x + dice.uniform(-34, 34), y + dice.uniform(-16, 16), dice.uniform(9, 17))
    for _ in range(22):
        x, y, color = (
            dice.uniform(130, WIDTH - 130),
            dice.uniform(460, 1900),
            dice.choice(("#fbe6b8", "#f0b3c2", "#c5d3f7")),
        )
        for _ in range(dice.randint(2, 4)):
            pic.circle(x + dice.uniform(-24, 24), y + dice.uniform(-13, 13), dice.uniform(3.5, 6), color, 0, alpha=0.85)


def draw_wood(pic, dice):
    """Trees on both sides, save for the two gates."""
    edge = []
    for side in (0, WIDTH):
        y = 440
        while y < HEIGHT + 160:
            if all(gate[0] != side or abs(y - 40 - gate[1]) > 150 for gate in GATES):
                edge.append((y, side + dice.uniform(-30, 20) * (1 if side else -1), dice.uniform(88, 124)))
            y += dice.uniform(104, 150)
    for y, x, size in sorted(edge):
        inward = -1 if x > WIDTH / 2 else 1
        if dice.random() < 0.7:
            bush(pic, dice, x + inward * dice.uniform(60, 84), y + 26, dice.uniform(34, 50), dice.choice(TREES[:2]))
        tree(pic, dice, x, y, size, dice.choice(TREES))


def draw_finds(pic, dice):
    """What hides at the wood's edge."""
    for x, y, size in (
        (176, 818, 17),
        (206, 836, 12),
        (1062, 1040, 18),
        (1034, 1058, 12),
        (186, 1392, 16),
        (1052, 1730, 17),
        (172, 1880, 18),
        (204, 1898, 12),
    ):
        mushroom(pic, x, y, size, ("#ff9a86", "#d84f58", "#7e2a4c") if size > 14 else ("#ffe0a0", "#f0a45a", "#a0503c"))
    for x, y, size in (
        (150, 720, 20),
        (184, 738, 13),
        (1078, 560, 19),
        (1104, 1350, 21),
        (1070, 1366, 13),
        (160, 1590, 20),
    ):
        stone(pic, dice, x, y, size)
    for x, y in ((112, 512), (94, 905), (1144, 1300), (112, 1690)):
        lantern(pic, x, y)


def draw_night(pic, dice):
    """Darkness at the edges, so that a wider screen can go on in the same colour, and fireflies."""
    pic.box(0, 0, 110, HEIGHT, 0, pic.slope((0, NIGHT, 0.8), (1, NIGHT, 0), angle=(0, 0, 1, 0)), 0)
    pic.box(WIDTH - 110, 0, 110, HEIGHT, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 0.8), angle=(0, 0, 1, 0)), 0)
    pic.box(0, HEIGHT - 420, WIDTH, 420, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 0.75)), 0)
    for _ in range(26):
        x, y = dice.uniform(60, WIDTH - 60), dice.uniform(330, 1900)
        pic.circle(x, y, 16, pic.glow("#fff0a0", 0.6), 0)
        pic.circle(x, y, 2.6, "#fffbd8", 0)


def draw(art):
    pic, dice = Picture(WIDTH, HEIGHT), Random(11)
    for layer in (draw_dusk, draw_floor, draw_wood, draw_finds, draw_night):
        layer(pic, dice)
    pic.save(art / "Board/Hollow.svg")
