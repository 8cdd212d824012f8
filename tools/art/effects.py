"""Shots, their impacts and the marks on whoever was hit. Shots never turn, so they look alike from every side."""

from palette import BRASS, CLASSES, INK, LEAF, WARM, WOOD
from svg import Picture, blob, number, polar, star, trace

FRAMES = 4


def flake(pic, cx, cy, r, color, line):
    arm, tip, side, end = r, r * 0.62, r * 0.28, r * 0.88
    branch = trace("M", 0, 0, "L", 0, -arm, "M", -side, -end, "L", 0, -tip, "L", side, -end)
    for angle in range(0, 360, 60):
        with pic.group(f"translate({cx} {cy}) rotate({angle})"):
            pic.stroke(branch, color, line)


# Shots, 64 wide


def acorn(pic):
    colors = CLASSES["Normal"]
    pic.circle(32, 32, 31, pic.glow(colors[0], 0.7), 0)
    pic.circle(32, 32, 16, pic.ball(*colors), 4)
    pic.path("M17 29 C18 12 46 12 47 29 C40 34 24 34 17 29Z", pic.ball(*WOOD), 4)


def bubble(pic):
    colors = CLASSES["Poison"]
    pic.circle(32, 32, 31, pic.glow(colors[1], 0.8), 0)
    pic.circle(32, 32, 17, pic.ball(*colors), 4)
    pic.circle(49, 18, 5, pic.ball(*colors), 3)
    pic.circle(26, 26, 4.5, "#ffffff", 0)
    pic.circle(38, 38, 3, colors[0], 0)


def snow(pic):
    colors = CLASSES["Freeze"]
    pic.circle(32, 32, 31, pic.glow("#ffffff", 0.75), 0)
    flake(pic, 32, 32, 21, colors[2], 9)
    flake(pic, 32, 32, 21, "#ffffff", 4.5)


def pumpkin(pic):
    colors = CLASSES["Splash"]
    pic.circle(32, 33, 31, pic.glow("#ffb24a", 0.8), 0)
    for x, width in ((-10, 10), (10, 10), (0, 11)):
        pic.ellipse(32 + x, 35, width, 17 - abs(x) / 4, pic.ball(*colors), 4)
    pic.path("M29 20 L30 10 L38 9 L36 20Z", pic.ball(*LEAF), 3)


def spark(pic):
    colors = CLASSES["LongRange"]
    pic.circle(32, 32, 31, pic.glow(colors[1], 0.9), 0)
    pic.polygon(star(32, 32, 4, 25, 9), pic.ball("#ffffff", colors[0], colors[1]), 4)
    pic.polygon(star(32, 32, 4, 13, 5, 45), "#ffffff", 0)


def petal(pic):
    colors = CLASSES["AntiAir"]
    pic.circle(32, 32, 31, pic.glow(colors[1], 0.7), 0)
    for i in range(5):
        x, y = polar(32, 32, 12, i * 72)
        pic.circle(x, y, 9, pic.ball(*colors), 3.5)
    pic.circle(32, 32, 7, pic.ball(*BRASS), 3)


SHOTS = {"Normal": acorn, "Poison": bubble, "Freeze": snow, "Splash": pumpkin, "LongRange": spark, "AntiAir": petal}


# Impacts: a flash, a burst, its pieces on their way, the last of them


def piece(pic, kind, x, y, size, angle):
    light, middle, dark = CLASSES[kind]
    with pic.group(f"rotate({number(angle)} {number(x)} {number(y)})"):
        if kind == "Normal":
            pic.ellipse(x, y, size * 0.62, size, pic.ball(*WOOD), 3)
        elif kind == "Poison":
            pic.circle(x, y, size * 0.9, pic.ball(light, middle, dark), 3)
        elif kind == "Freeze":
            pic.polygon(
                [(x, y - size * 1.5), (x + size * 0.6, y), (x, y + size), (x - size * 0.6, y)],
                pic.slope("#ffffff", middle),
                3,
            )
        elif kind == "Splash":
            pic.polygon(
                [(x, y - size * 1.6), (x + size * 0.8, y), (x, y + size), (x - size * 0.8, y)],
                pic.slope("#fff0a8", "#ffb24a", middle),
                3,
            )
        elif kind == "LongRange":
            pic.polygon(star(x, y, 4, size * 1.4, size * 0.45), pic.slope("#ffffff", light), 3)
        else:
            pic.path(blob(x, y, [size * 1.3, size * 0.7, size * 0.9, size * 0.7]), pic.ball(light, middle, dark), 3)


def draw_impact(pic, kind, frame):
    light, middle, _ = CLASSES[kind]
    half = pic.width / 2
    reach = half * (0.34, 0.6, 0.78, 0.9)[frame]
    count = {"Splash": 9, "Freeze": 8}.get(kind, 7)
    pic.circle(half, half, half * (0.7, 0.98, 0.9, 0.7)[frame], pic.glow(light, (0.9, 0.8, 0.4, 0.2)[frame]), 0)
    if frame < 3:
        pic.circle(half, half, reach * 0.86, "none", (12, 9, 4)[frame], ink=light, alpha=(0.9, 0.8, 0.5)[frame])
    if frame < 2:
        pic.polygon(
            star(half, half, count, half * (0.52, 0.6)[frame], half * (0.24, 0.34)[frame], frame * 14),
            pic.ball("#ffffff", light, middle),
            (5, 4)[frame],
        )
    if frame == 0:
        pic.circle(half, half, half * 0.2, "#ffffff", 0)
        return
    for i in range(count):
        angle = i * 360 / count + (i % 2) * 9 + 8
        x, y = polar(half, half, reach * (1 if i % 2 else 0.84), angle)
        piece(pic, kind, x, y, half * (0.15, 0.14, 0.08)[frame - 1], angle)


# Marks above the slowed and the poisoned, 64 wide


def draw_slow(pic):
    _, middle, dark = CLASSES["Freeze"]
    pic.circle(32, 32, 27, pic.ball("#ffffff", middle, dark), 5)
    flake(pic, 32, 32, 17, "#ffffff", 5)


def draw_poison(pic):
    light, middle, dark = CLASSES["Poison"]
    pic.path(
        "M32 4 C42 20 54 28 54 42 C54 54 44 61 32 61 C20 61 10 54 10 42 C10 28 22 20 32 4Z",
        pic.ball(light, middle, dark),
        5,
    )
    pic.circle(24, 39, 5.5, INK, 0)
    pic.circle(40, 39, 5.5, INK, 0)
    pic.stroke("M24 51 L28 48 L32 51 L36 48 L40 51", INK, 3.5)
    pic.stroke("M19 34 C21 28 25 24 28 20", WARM, 4, alpha=0.9)


def draw(art):
    for kind, shot in SHOTS.items():
        pic = Picture(64)
        shot(pic)
        pic.save(art / f"Projectiles/{kind}.svg")
        for frame in range(FRAMES):
            pic = Picture(240 if kind == "Splash" else 160)
            draw_impact(pic, kind, frame)
            pic.save(art / f"Projectiles/{kind}_Impact_{frame}.svg")
    for name, picture in (("Slow", draw_slow), ("Poisoned", draw_poison)):
        pic = Picture(64)
        picture(pic)
        pic.save(art / f"Projectiles/{name}_Mark.svg")
