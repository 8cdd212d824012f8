"""What the decoration worlds share. Everything is drawn where it stands in a world of 1242 x 1500.

A world's module has its `ground`, its OBJECTS with their boxes from back to front, those of them that are
PASSING (a finished world has none), and where its MARKERS point. SIGNS are the squares that stand for an object in the
list of tasks, where all of it would be too small.
"""

from palette import BRASS, INK, LEAF, WOOD
from scenery import PINE, TUFT
from stages import LEFT, NIGHT, RIGHT, draw_dusk
from svg import polar, trace

WIDTH, HEIGHT = 1242, 1500
TOP, BOTTOM = -600, 2600  # of the ground, which goes on behind the list of tasks

RED = ("#ff9a86", "#d84f58", "#7e2a4c")
BLUE = ("#9fdcec", "#4d8fc4", "#2f4c8c")
PLUM = ("#e0cbff", "#9f70ec", "#5836a8")
PINK = ("#ffe6f0", "#f79ac0", "#c05088")
HONEY = ("#ffe9a8", "#f0b04a", "#a8602c")
LIGHT = ("#fffbe0", "#ffd667", "#f2903a")
OLD_WOOD = ("#97848a", "#6b5a68", "#43364c")
GAY = (RED, HONEY, BLUE, PINK, PLUM)


def draw_sky(pic, dice, colors, horizon):
    pic.box(LEFT, TOP, RIGHT - LEFT, horizon - TOP + 200, 0, pic.slope(*colors), 0)
    for _ in range(110):
        x, y = dice.uniform(LEFT, RIGHT), dice.uniform(TOP, horizon - 260)
        pic.circle(x, y, dice.uniform(1.5, 3.6), "#fff6de", 0, alpha=round(dice.uniform(0.3, 0.9), 1))


def draw_ridges(pic, dice, colors, horizon):
    for rise, step, color in zip((110, 55, 0), (86, 104, 124), colors):
        for x in range(LEFT, RIGHT + step, step):
            pic.stamp(PINE, color, x, horizon - rise, step * 1.25, dice.uniform(120, 230))
        pic.box(LEFT, horizon - rise - 1, RIGHT - LEFT, 120, 0, color, 0)


def draw_floor(pic, colors, horizon):
    edge = trace("M", LEFT, horizon + 50, "C", 100, horizon - 20, 900, horizon - 20, RIGHT, horizon + 50)
    pic.path(f"{edge} V{BOTTOM} H{LEFT}Z", pic.slope(*colors), 0)


def draw_tufts(pic, dice, colors, top, count=110):
    for _ in range(count):
        x, y, color = dice.uniform(-100, WIDTH + 100), dice.uniform(top, HEIGHT + 100), dice.choice(colors)
        for _ in range(2):
            pic.stamp(TUFT, color, x + dice.uniform(-26, 26), y + dice.uniform(-12, 12), dice.uniform(9, 18))


def draw_wood(pic, dice, tree, tones, top):
    trees = [
        (y + dice.uniform(-30, 30), side + outward * (depth + dice.uniform(-24, 24)), dice.uniform(96, 132))
        for side, outward in ((0, -1), (WIDTH, 1))
        for depth in (46, 230, 410)
        for y in range(top, BOTTOM + 100, 165)
    ]
    for y, x, size in sorted(trees):
        tree(pic, dice, x, y, size, dice.choice(tones))


def draw_night(pic):
    draw_dusk(pic, TOP, BOTTOM)
    pic.box(LEFT, HEIGHT, RIGHT - LEFT, BOTTOM - HEIGHT, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 0.7)), 0)
    pic.box(LEFT, TOP, RIGHT - LEFT, 280, 0, pic.slope((0, NIGHT, 1), (1, NIGHT, 0)), 0)


def rod(pic, d, color, width):
    """A line with an outline: a branch, a rope, a stem."""
    pic.stroke(d, INK, width + 9)
    pic.stroke(d, color, width)


def plank(pic, x, y, length, turn=0, colors=WOOD, width=28):
    """Around its middle."""
    with pic.group(f"translate({x} {y}) rotate({turn})"):
        pic.box(-length / 2, -width / 2, length, width, 7, pic.slope(*colors), 5)
        pic.stroke(trace("M", -length * 0.3, 1, "h", length * 0.36), colors[2], 3, alpha=0.5)


def post(pic, x, top, foot, width=26, colors=WOOD):
    pic.box(x - width / 2, top, width, foot - top, 8, pic.barrel(*colors), 5)


def flower(pic, x, y, r, colors):
    for petal in range(5):
        pic.circle(*polar(x, y, r * 0.6, petal * 72 + x), r * 0.48, pic.ball(*colors), 3.5)
    pic.circle(x, y, r * 0.33, BRASS[0], 3)


def leaf(pic, x, y, length, turn, colors=LEAF):
    with pic.group(f"translate({x:.0f} {y:.0f}) rotate({turn:.0f})"):
        wide, half = length * 0.5, -length / 2
        pic.path(trace("M0 0 Q", wide, half, 0, -length, "Q", -wide, half, "0 0Z"), pic.slope(*colors), 3.5)


def paper_lantern(pic, x, y, r, colors=LIGHT):
    pic.circle(x, y, r * 2.8, pic.glow("#ffd071", 0.8), 0)
    pic.ellipse(x, y, r, r * 1.15, pic.ball("#fffbe0", *colors[1:]), 4)
    pic.ellipse(x, y, r * 0.45, r * 1.1, "none", 2, ink=colors[2], alpha=0.6)
    pic.box(x - r * 0.45, y - r * 1.35, r * 0.9, r * 0.36, 2, WOOD[2], 3)


def hang(pic, start, end, sag, count):
    """Draws a slack string and answers so many points along it."""
    (x1, y1), (x2, y2) = start, end
    pic.stroke(trace("M", x1, y1, "Q", (x1 + x2) / 2, (y1 + y2) / 2 + 2 * sag, x2, y2), INK, 4)
    shares = [(i + 0.5) / count for i in range(count)]
    return [(x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + 4 * sag * t * (1 - t)) for t in shares]


def window(pic, x, y, r):
    pic.circle(x, y, r * 2.6, pic.glow("#ffd071", 0.7), 0)
    pic.circle(x, y, r, pic.ball(*LIGHT), 5)
    pic.stroke(f"M{x - r} {y} h{2 * r} M{x} {y - r} v{2 * r}", WOOD[2], 5)


def arch(x, foot, width, height):
    return trace("M", x - width / 2, foot, "v", width / 2 - height, "a", width / 2, width / 2, "0 0 1", width, 0, "V", foot, "Z")


def eyes(pic, x, y, apart, r=6):
    for side in (-apart, apart):
        pic.circle(x + side, y, r, INK, 0)
        pic.circle(x + side - r / 3, y - r / 3, r / 3, "#ffffff", 0)
