"""The hollow's village: its ground, and a house for each feature, asleep and with its lights on."""

import re
from random import Random

from palette import BRASS, INK, LEAF, PAPER, STONE, WOOD
from places import hollow
from scenery import PINE, TUFT, bush, lantern, leafy, mushroom, stone, tree
from stages import NIGHT
from svg import Picture, rounded, star

# Wider and higher than the design, which lies in its middle: a tablet or a tall phone sees more wood.
WIDTH, HEIGHT, BEYOND_X, BEYOND_Y = 1242, 2688, 480, 280
LEFT, RIGHT, TOP, BOTTOM = -BEYOND_X, WIDTH + BEYOND_X, -BEYOND_Y, HEIGHT + BEYOND_Y

RED = ("#ff9a86", "#d84f58", "#7e2a4c")
BLUE = ("#9fdcec", "#4d8fc4", "#2f4c8c")
PLUM = ("#e0cbff", "#9f70ec", "#5836a8")
HONEY = ("#ffe0a0", "#f0a45a", "#a0503c")
BARK = ("#a97a5a", "#7a4f42", "#43293a")
OAK_LEAVES = (
    (621, 400, 190),
    (470, 470, 140),
    (780, 470, 140),
    (370, 590, 118),
    (875, 590, 118),
    (500, 640, 100),
    (745, 640, 100),
    (621, 620, 120),
)

LANE = "M621 1040 C600 1240 690 1380 640 1580 C590 1780 560 1900 620 2100 C670 2280 610 2480 621 3000"
SIDE_LANES = (
    "M640 1400 C520 1470 380 1490 250 1450",
    "M650 1420 C760 1480 880 1480 990 1440",
    "M595 1850 C500 1920 370 1920 250 1880",
    "M595 1850 C720 1930 870 1920 990 1880",
    "M635 2290 C500 2350 370 2340 250 2300",
    "M635 2270 C740 2320 860 2310 970 2270",
)


def draw_sky(pic, dice):
    dusk = pic.slope((0, "#26244a"), (0.35, "#4b4468"), (0.68, "#a5667c"), (0.86, "#f0a078"))
    pic.box(LEFT, TOP, RIGHT - LEFT, 1200, 0, dusk, 0)
    for _ in range(70):
        x, y = dice.uniform(LEFT, RIGHT), dice.uniform(TOP, 420)
        pic.circle(x, y, dice.uniform(1.5, 3.6), "#fff6de", 0, alpha=round(dice.uniform(0.3, 0.9), 1))
    pic.ellipse(240, 740, 700, 340, pic.glow("#ffc48a", 0.7), 0)
    for foot, step, color in ((800, 86, "#8a6280"), (860, 104, "#5b5174"), (930, 124, "#364c62")):
        for x in range(LEFT, RIGHT + step, step):
            pic.stamp(PINE, color, x, foot, step * 1.25, dice.uniform(130, 250))
        pic.box(LEFT, foot - 1, RIGHT - LEFT, 90, 0, color, 0)


def draw_green(pic, dice):
    pic.path(
        f"M{LEFT} 980 C100 900 380 930 621 900 C900 920 1200 910 {RIGHT} 980 L{RIGHT} {BOTTOM} L{LEFT} {BOTTOM}Z",
        pic.slope("#54806f", "#4a7568", "#3f6a62", "#2c4b52"),
        0,
    )
    for x, y, r in ((621, 1120, 520), (300, 1560, 420), (940, 1980, 440), (420, 2380, 380)):
        pic.ellipse(x, y, r, r * 0.55, pic.glow("#93c28c", 0.42), 0)
    for _ in range(80):
        x, y = dice.uniform(-100, WIDTH + 100), dice.uniform(980, HEIGHT)
        color = dice.choice(("#74a985", "#659a7a", "#2f5657"))
        for _ in range(dice.randint(2, 3)):
            pic.stamp(TUFT, color, x + dice.uniform(-30, 30), y + dice.uniform(-14, 14), dice.uniform(9, 17))
    for _ in range(30):
        x, y = dice.uniform(60, WIDTH - 60), dice.uniform(1000, 2560)
        color = dice.choice(("#fbe6b8", "#f0b3c2", "#c5d3f7"))
        for _ in range(3):
            pic.circle(x + dice.uniform(-24, 24), y + dice.uniform(-13, 13), dice.uniform(3.5, 6), color, 0, alpha=0.85)


def draw_lanes(pic, dice):
    for color, more in (("#7d5f58", 18), ("#c4a07c", 0)):
        pic.ellipse(621, 1070, 210 + more / 2, 74 + more / 2, color, 0)
        pic.stroke(LANE, color, 132 + more)
        for lane in SIDE_LANES:
            pic.stroke(lane, color, 62 + more)
    for y in range(1060, BOTTOM, 34):
        x = 621 + dice.uniform(-34, 34) + (20 if 1300 < y < 1600 else -26 if 1720 < y < 2020 else 0)
        pic.ellipse(x, y, dice.uniform(7, 19), dice.uniform(4, 9), dice.choice(("#d8b994", "#b08a6c")), 0)


def draw_oak(pic, dice):
    """The old oak, in which the team lives."""
    for x, y, r in ((400, 590, 170), (845, 590, 170), (621, 470, 250)):
        pic.path(leafy(dice, x, y + 20, r * 1.08, 11), hollow.MOOD.trees[0][0], 0)
    with pic.group("translate(401 650)"):
        pic.shadow(220, 400, 190, 34)
        pic.path(
            "M40 404 C100 380 112 300 108 200 C106 120 90 70 60 20 C120 30 150 60 180 66 C190 40 196 20 200 8 L250 8 "
            "C252 30 258 50 268 66 C300 56 330 28 384 20 C350 70 334 120 332 200 C328 300 340 380 400 404 "
            "C360 416 320 408 296 400 C250 412 190 412 144 400 C120 410 80 416 40 404Z",
            pic.slope(*BARK, angle=(0, 0, 1, 0)),
        )
        for d in ("M136 110 C146 190 142 290 120 370", "M304 110 C296 190 300 290 322 370", "M224 30 L222 92"):
            pic.stroke(d, BARK[2], 5, alpha=0.6)
    for x, y, r in OAK_LEAVES:
        for dx, dy, size, color in zip(
            (0, -0.06, -0.16, -0.26), (0, -0.12, -0.28, -0.44), (1, 0.84, 0.6, 0.3), hollow.MOOD.trees[0]
        ):
            pic.path(leafy(dice, x + dx * r, y + dy * r, size * r), color, 0)
    for x, y, drop in ((350, 680, 60), (450, 710, 80), (800, 710, 66), (900, 680, 70)):
        pic.stroke(f"M{x} {y} L{x} {y + drop}", INK, 4)
        pic.circle(x, y + drop + 16, 70, pic.glow("#ffd071", 0.85), 0)
        pic.ellipse(x, y + drop + 16, 16, 20, pic.ball("#fffbe0", "#ffd667", "#f2903a"), 4)


def draw_wood(pic, dice):
    trees = [
        (y + dice.uniform(-30, 30), side + outward * (depth + dice.uniform(-24, 24)), dice.uniform(92, 128))
        for side, outward in ((0, -1), (WIDTH, 1))
        for depth in (50, 230, 410)
        for y in range(1010, BOTTOM + 200, 160)
    ]
    for y, x, size in sorted(trees):
        tree(pic, dice, x, y, size, dice.choice(hollow.MOOD.trees))
    for x, y, size in (
        (330, 1010, 44),
        (920, 1010, 48),
        (120, 2500, 60),
        (250, 2620, 52),
        (1110, 2540, 62),
        (990, 2650, 50),
    ):
        bush(pic, dice, x, y, size, dice.choice(hollow.MOOD.trees[:2]))


def draw_finds(pic, dice):
    for x, y, size in (
        (440, 1190, 18),
        (468, 1206, 12),
        (790, 1640, 17),
        (764, 1656, 12),
        (470, 2060, 17),
        (880, 1130, 14),
    ):
        mushroom(pic, x, y, size, RED if size > 14 else HONEY)
    for x, y, size in ((770, 1190, 20), (802, 1206, 13), (130, 1560, 20), (1120, 1990, 19), (760, 2470, 18)):
        stone(pic, dice, x, y, size)
    for x, y in ((712, 1690), (470, 2130), (420, 1290)):
        lantern(pic, x, y)


def draw_night(pic, dice):
    across, down = (0, 0, 1, 0), (0, 0, 0, 1)
    pic.box(LEFT, TOP, BEYOND_X, BOTTOM - TOP, 0, pic.slope((0, NIGHT, 1), (1, NIGHT, 0), angle=across), 0)
    pic.box(WIDTH, TOP, BEYOND_X, BOTTOM - TOP, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 1), angle=across), 0)
    pic.box(LEFT, 2360, RIGHT - LEFT, BOTTOM - 2360, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 1), angle=down), 0)
    pic.box(LEFT, TOP, RIGHT - LEFT, BEYOND_Y, 0, pic.slope((0, NIGHT, 1), (1, NIGHT, 0), angle=down), 0)


# Houses stand in a picture of 440 x 440, with their doorstep at (220, 400).


def window(pic, lit, x, y, r):
    if lit:
        pic.circle(x, y, r * 3, pic.glow("#ffd071", 0.7), 0)
    pic.circle(x, y, r, pic.ball("#fffbe0", "#ffd667", "#f2903a") if lit else pic.ball("#5d6488", "#3b3c5e", INK), 5)
    pic.stroke(f"M{x - r} {y} L{x + r} {y} M{x} {y - r} L{x} {y + r}", WOOD[2], 4)


def door(pic, lit, x, width, height, foot=400):
    left, right, spring = x - width / 2, x + width / 2, foot - height + width / 2
    arch = f"M{left} {foot} L{left} {spring} A{width / 2} {width / 2} 0 0 1 {right} {spring} L{right} {foot}Z"
    pic.path(arch, pic.slope("#f2903a", "#ffd667", "#fffbe0") if lit else pic.slope(*WOOD[1:]))
    if not lit:
        pic.stroke(f"M{x} {foot - height + 6} L{x} {foot}", WOOD[2], 4)
        pic.circle(x + width / 4, foot - height / 2.6, 5, BRASS[1], 3)


def pennant(pic, x, y, colors):
    pic.stroke(f"M{x} {y} L{x} {y + 56}", INK, 7)
    pic.path(f"M{x} {y} C{x + 24} {y - 8} {x + 36} {y + 14} {x + 66} {y + 12} L{x} {y + 34}Z", pic.slope(*colors), 5)


def oak_house(pic, lit):
    """Only its door and windows: the trunk grows out of the ground's picture."""
    window(pic, lit, 220, 176, 28)
    for x in (140, 300):
        window(pic, lit, x, 330, 13)
    door(pic, lit, 220, 104, 150, 406)


def watchtower(pic, lit):
    pic.path("M140 400 L156 170 L284 170 L300 400 Q220 416 140 400Z", pic.barrel(*STONE))
    for x, y in ((164, 290), (250, 270), (262, 350), (152, 360), (170, 206)):
        pic.box(x, y, 30, 16, 6, STONE[2], 0, alpha=0.45)
    pic.box(132, 150, 176, 36, 10, pic.slope(*WOOD))
    pennant(pic, 220, 10, HONEY)
    pic.path("M116 156 C170 130 200 90 220 52 C240 90 270 130 324 156 Q220 178 116 156Z", pic.barrel(*BLUE))
    window(pic, lit, 220, 236, 24)
    door(pic, lit, 220, 70, 100, 406)
    for x, colors in ((100, RED), (340, BLUE)):
        pic.stroke(f"M{x} 400 L{x} 240", INK, 9)
        pic.path(f"M{x - 28} 250 L{x + 28} 250 L{x + 28} 340 L{x} 320 L{x - 28} 340Z", pic.slope(*colors), 5)
        pic.polygon(star(x, 284, 5, 16, 7), BRASS[0], 0)


def notice_board(pic, lit):
    for x in (104, 314):
        pic.box(x, 170, 22, 232, 8, pic.barrel(*WOOD))
    pic.box(92, 190, 256, 160, 12, pic.slope(*WOOD[1:]))
    for x, y, turn in ((116, 218, -5), (190, 206, 2), (264, 222, 6)):
        with pic.group(f"rotate({turn} {x + 30} {y})"):
            pic.box(x, y, 60, 100, 4, pic.slope(*PAPER), 4)
            pic.stroke(f"M{x + 14} {y + 52} l32 0 m-32 16 l32 0 m-32 16 l18 0", "#b98a5a", 5)
            pic.polygon(star(x + 30, y + 26, 5, 15, 7), BRASS[1], 3)
    pic.path("M56 196 L110 112 L330 112 L384 196 Q220 176 56 196Z", pic.slope(*HONEY))
    pic.stroke("M150 118 L126 184 M220 118 L220 180 M290 118 L314 184", HONEY[2], 4, alpha=0.6)
    window(pic, lit, 372, 232, 17)
    pic.stroke("M372 196 L372 214", INK, 5)


def stall(pic, lit):
    pic.box(92, 190, 256, 150, 0, pic.slope("#f2903a", "#ffd667") if lit else pic.slope(INK, "#43293a"))
    for x in (78, 342):
        pic.box(x, 180, 20, 220, 8, pic.barrel(*WOOD))
    for x, colors in ((134, PLUM), (178, LEAF), (306, BLUE)):
        pic.box(x - 7, 262, 14, 24, 4, PAPER[1], 4)
        pic.circle(x, 300, 21, pic.ball(*colors), 5)
    pic.path("M212 318 L212 292 C212 268 272 268 272 292 L272 318Z", pic.slope(*BRASS), 5)
    pic.box(66, 314, 308, 88, 10, pic.slope(*WOOD))
    pic.stroke("M74 344 L366 344 M74 372 L366 372", WOOD[2], 4, alpha=0.6)
    for i in range(6):
        top, foot = 100 + i * 40, 46 + i * 58
        awning = f"M{top} 100 L{top + 40} 100 L{foot + 58} 200 A29 29 0 0 1 {foot} 200Z"
        pic.path(awning, pic.slope(*(PAPER if i % 2 else RED)), 5)
    pic.box(88, 88, 264, 22, 10, pic.slope(*WOOD))


def toadstool_hall(pic, lit):
    pic.path(
        "M118 400 C104 340 124 270 136 220 L304 220 C316 270 336 340 322 400 Q220 418 118 400Z", pic.barrel(*PAPER)
    )
    pic.box(286, 66, 34, 80, 6, pic.barrel(*STONE))
    pic.path("M46 226 C50 120 140 70 220 70 C300 70 390 120 394 226 C330 262 110 262 46 226Z", pic.ball(*RED))
    for x, y, r in ((120, 176, 24), (176, 112, 16), (318, 190, 22), (286, 124, 13), (170, 218, 12)):
        pic.ellipse(x, y, r, r * 0.8, "#fff3dc", 0)
    pic.path(rounded(star(228, 172, 5, 44, 22), 7), pic.ball(*BRASS), 5)
    window(pic, lit, 152, 312, 19)
    window(pic, lit, 290, 312, 19)
    door(pic, lit, 220, 72, 116, 408)


def garden(pic, lit):
    for x in range(40, 410, 36):
        pic.path(f"M{x} 350 L{x} 280 L{x + 11} 264 L{x + 22} 280 L{x + 22} 350Z", pic.slope(*PAPER[1:]), 4)
    for x in (150, 274):
        pic.box(x, 170, 16, 160, 6, pic.barrel(*WOOD))
    pic.stroke("M220 190 L220 226", INK, 5)
    window(pic, lit, 220, 244, 19)
    pic.path("M112 196 L220 96 L328 196 Q220 176 112 196Z", pic.slope(*LEAF))
    pic.path("M136 316 L136 384 Q220 422 304 384 L304 316Z", pic.barrel(*STONE))
    pic.ellipse(220, 316, 84, 24, STONE[0])
    pic.ellipse(220, 316, 60, 13, pic.slope(BLUE[2], BLUE[0]), 4)
    for x, y, colors in (
        (62, 372, RED),
        (104, 392, HONEY),
        (340, 392, PLUM),
        (384, 370, HONEY),
        (160, 168, RED),
        (262, 150, PLUM),
    ):
        pic.path(rounded(star(x, y, 6, 28, 14), 9), pic.ball(*colors), 4)
        pic.circle(x, y, 7, BRASS[0], 3)


def tent(pic, lit):
    for i in range(5):
        top, foot = 84 + i * 54.4, 64 + i * 62.4
        pic.path(
            f"M{top:.0f} 230 L{top + 54.4:.0f} 230 L{foot + 62.4:.0f} 400 L{foot:.0f} 400Z",
            pic.slope(*(PAPER if i % 2 else PLUM)),
            5,
        )
    opening = pic.slope("#f2903a", "#ffd667", "#fffbe0") if lit else pic.slope(INK, "#43293a")
    pic.path("M220 256 C214 320 196 366 164 400 L276 400 C244 366 226 320 220 256Z", opening)
    pennant(pic, 220, 22, RED)
    for i in range(6):
        x = 52 + i * 56
        roof = f"M220 72 Q{220 + (x + 56 - 220) * 0.4:.0f} 176 {x + 56} 224 A28 24 0 0 1 {x} 224 Q{220 + (x - 220) * 0.4:.0f} 176 220 72Z"
        pic.path(roof, pic.slope(*(PAPER if i % 2 else PLUM)), 5)
    for x in (96, 344):
        window(pic, lit, x, 284, 14)


HOUSES = {
    "Team": oak_house,
    "League": watchtower,
    "Leaderboard": notice_board,
    "Shop": stall,
    "Achievements": toadstool_hall,
    "Decoration": garden,
    "Events": tent,
}


def asleep(color):
    """How a colour looks in a house without a light: paler and darker."""
    channels = [int(color[i : i + 2], 16) for i in (1, 3, 5)]
    grey = sum(channels) / 3
    return "#" + "".join(f"{round(0.6 * (channel + grey) / 2):02x}" for channel in channels)


def draw(art):
    pic, dice = Picture(RIGHT - LEFT, BOTTOM - TOP), Random(23)
    with pic.group(f"translate({BEYOND_X} {BEYOND_Y})"):
        for layer in (draw_sky, draw_green, draw_lanes, draw_oak, draw_wood, draw_finds, draw_night):
            layer(pic, dice)
    pic.save(art / "Village/Ground.svg")

    pic = Picture(44)
    pic.circle(22, 22, 22, pic.glow("#fff0a0", 0.7), 0)
    pic.circle(22, 22, 4, "#fffbd8", 0)
    pic.save(art / "Village/Firefly.svg")

    for name, house in HOUSES.items():
        for lit in (False, True):
            pic = Picture(440)
            if house is not oak_house:
                pic.shadow(220, 400, 190, 34)
            house(pic, lit)
            file = art / f"Village/{name}{'_Lit' if lit else ''}.svg"
            pic.save(file)
            if not lit:
                file.write_text(re.sub("#[0-9a-f]{6}", lambda color: asleep(color[0]), file.read_text()))
