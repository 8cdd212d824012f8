"""What grows and lies about in a stage. Scenery has no outlines, so whatever plays stands out."""

from palette import INK
from svg import blob, polar, trace


def uneven(dice, r, count=9, by=0.14):
    return [r * dice.uniform(1 - by, 1 + by) for _ in range(count)]


def lobed(corners):
    """A closed line that bulges between its corners."""
    steps = ["M", *corners[-1]]
    for (x1, y1), (x2, y2) in zip(corners[-1:] + corners, corners):
        bulge = ((x2 - x1) ** 2 + (y2 - y1) ** 2) ** 0.5 * 0.56
        steps += ["A", bulge, bulge, 0, 0, 1, x2, y2]
    return trace(*steps, "Z")


def leafy(dice, x, y, r, lobes=9, squash=0.88):
    """A crown of round lobes."""
    turn = dice.uniform(0, 40)
    corners = [
        polar(0, 0, r * dice.uniform(0.84, 0.96), turn + (i + dice.uniform(-0.2, 0.2)) * 360 / lobes)
        for i in range(lobes)
    ]
    return lobed([(x + dx, y + dy * squash) for dx, dy in corners])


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


def stone(pic, dice, x, y, size, shade="#485a6c", light="#6b7f8c"):
    pic.ellipse(x + size * 0.2, y + size * 0.3, size * 1.1, size * 0.55, "#0b1220", 0, alpha=0.3)
    pic.path(blob(x, y, uneven(dice, size, 7), 0.72), shade, 0)
    pic.path(blob(x - size * 0.14, y - size * 0.14, uneven(dice, size * 0.72, 7), 0.66), light, 0)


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


def fir(pic, _, x, y, size, tone):
    """Three skirts of needles under snow."""
    pic.ellipse(x + size * 0.2, y, size * 0.9, size * 0.34, "#0b1626", 0, alpha=0.3)
    for rise, width in ((0, 1), (0.55, 0.8), (1.05, 0.56)):
        foot = y - rise * size
        pic.stamp("M-1 0 Q-0.4 -0.5 0 -1.3 Q0.4 -0.5 1 0 Q0 0.3 -1 0Z", tone[1], x, foot, size * width)
        snow = "M-0.74 -0.24 Q-0.34 -0.6 0 -1.3 Q0.3 -0.66 0.6 -0.4 Q0.3 -0.2 0.1 -0.36 Q-0.3 -0.02 -0.74 -0.24Z"
        pic.stamp(snow, pic.slope(tone[3], tone[2], angle=(0, 0, 1, 1)), x, foot, size * width)


def crag(pic, dice, x, y, size, tone):
    """A boulder of the cave's wall."""
    for dx, dy, r, color in zip((0, -0.08, -0.2), (-0.6, -0.74, -0.94), (1.05, 0.84, 0.46), tone):
        corners = [
            polar(x + dx * size, y + dy * size, reach, i * 51) for i, reach in enumerate(uneven(dice, r * size, 7))
        ]
        pic.polygon(corners, color, 0)


def apple_tree(pic, dice, x, y, size, tone):
    tree(pic, dice, x, y, size, tone)
    for i in range(5):
        pic.circle(
            *polar(x, y - size * 0.9, size * dice.uniform(0.35, 0.7), i * 72),
            9,
            pic.ball("#ff9a86", "#d8383f", "#7e2a3c"),
            0,
        )


def reeds(pic, dice, x, y):
    for i in range(-2, 3):
        tip_x, tip_y = x + i * 13 + dice.uniform(-5, 5), y - dice.uniform(44, 78)
        pic.stroke(trace("M", x + i * 5, y, "Q", x + i * 6, y - 30, tip_x, tip_y), "#86a860", 4)
        if i % 2 == 0:
            pic.ellipse(tip_x, tip_y, 5, 13, "#7a4c3c", 0)


def pool(pic, dice, x, y, size, water):
    shape = uneven(dice, size, 9, 0.16)
    pic.path(blob(x, y, [r + 9 for r in shape], 0.56), "#0b1626", 0, alpha=0.25)
    pic.path(blob(x, y + 2, shape, 0.52), pic.slope(*water), 0)
    pic.stroke(
        trace("M", x - size * 0.5, y, "l", size * 0.4, 0, "m", size * 0.1, 12, "l", size * 0.3, 0),
        "#ffffff",
        3,
        alpha=0.35,
    )


def lily_pool(pic, dice, x, y):
    pool(pic, dice, x, y, 72, ("#1f4450", "#4a8c8c"))
    pic.stamp("M0 0 L1 -0.3 A1 0.6 0 1 0 1 0.2Z", "#79b04a", x + 20, y - 8, 20)
    pic.circle(x + 14, y - 14, 7, "#ffd0e6", 0)
    reeds(pic, dice, x - 56, y + 10)


def pumpkin(pic, dice, x, y):
    size = dice.uniform(16, 24)
    pic.ellipse(x + 5, y + size * 0.7, size * 1.4, size * 0.5, "#0b1220", 0, alpha=0.3)
    for dx in (-0.55, 0.55, 0):
        pic.ellipse(x + dx * size, y, size * 0.65, size * 0.85, pic.ball("#ffc070", "#e0802c", "#94421f"), 0)
    pic.stroke(trace("M", x, y - size * 0.7, "l", 4, -10), "#4a5a2c", 6)


def crystals(pic, dice, x, y):
    light, middle, dark = dice.choice((("#f0dcff", "#a876f0", "#5a35a8"), ("#d8fff8", "#58d0d0", "#286c94")))
    pic.ellipse(x, y - 10, 120, 90, pic.glow(middle, 0.45), 0)
    for angle, size in ((-32, 15), (30, 17), (-2, 24)):
        with pic.group(f"translate({x:.0f} {y:.0f}) rotate({angle})"):
            pic.stamp("M-0.4 0 L-0.6 -2 L0 -2.9 L0.6 -2 L0.4 0Z", pic.slope(middle, dark), 0, 0, size)
            pic.stamp("M-0.4 0 L-0.6 -2 L0 -2.9 L0 0Z", pic.slope(light, middle), 0, 0, size)


def mushrooms(pic, _, x, y):
    mushroom(pic, x, y, 17, ("#ff9a86", "#d84f58", "#7e2a4c"))
    mushroom(pic, x + 30, y + 18, 12, ("#ffe0a0", "#f0a45a", "#a0503c"))


def stones(*colors):
    def draw_stones(pic, dice, x, y):
        stone(pic, dice, x, y, 20, *colors)
        stone(pic, dice, x + 34, y + 18, 13, *colors)

    return draw_stones
