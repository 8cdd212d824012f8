"""The Winter Glade: a cabin, a fir and a place to play in the snow, under the northern lights."""

from palette import BRASS, INK, PAPER, STONE, WOOD
from places import frostmere
from scenery import fir, uneven
from svg import blob, polar, rounded, star, trace

from . import parts
from .parts import BLUE, GAY, HONEY, LIGHT, OLD_WOOD, RED, eyes, hang, plank, post, rod

SNOW = ("#ffffff", "#e4eefc", "#a4b4e0")
NEEDLES = ("#6cb88c", "#2f8068", "#1c4c50")
SKIRTS = ((930, 180), (820, 146), (716, 110), (620, 72))  # of the fir: its foot, half its width


def shimmer(x):
    """The colour of the northern lights: green in the west, violet in the east, and blue where they meet."""
    part = min(max((x - 560) / 640, 0), 1)
    return "#" + "".join(f"{round(west + part * (east - west)):02x}" for west, east in ((124, 192), (248, 160), (200, 248)))


def ground(pic, dice):
    parts.draw_sky(pic, dice, ("#10142c", "#141c44", "#24346c", "#44649c", "#8cc4e8", "#8cc4e8"), 540)
    for x in range(-300, 1560, 26):
        y = 130 + polar(0, 0, 70, x * 0.42)[0] - x * 0.05
        strength = round(0.3 * min(1, (x + 320) / 400, (1580 - x) / 400), 2)  # dies away at both ends
        pic.ellipse(x, y, 56, dice.uniform(130, 190), pic.glow(shimmer(x), strength), 0)
    parts.draw_ridges(pic, dice, frostmere.MOOD.ridges, 540)
    parts.draw_floor(pic, ("#c4d4f0", "#a8bce4", "#8c9cd0", "#5c689c"), 540)
    for _ in range(22):
        x, y, r = dice.uniform(0, 1242), dice.uniform(640, 1560), dice.uniform(70, 150)
        pic.path(trace("M", x - r, y, "q", r, -r * 0.4, 2 * r, 0, "q", -r, -r * 0.12, -2 * r, "0Z"), "#eaf2ff", 0, alpha=0.5)
    pic.stroke("M660 1900 C600 1500 720 1300 620 1130 C570 1040 440 1040 400 950", "#8490c4", 96, alpha=0.4)
    for i, (x, y) in enumerate(((652, 1480), (660, 1400), (664, 1320), (654, 1240), (628, 1160), (570, 1086), (490, 1036))):
        pic.ellipse(x + (16 if i % 2 else -16), y, 11, 16, "#6870a8", 0, alpha=0.55)
    parts.draw_wood(pic, dice, fir, frostmere.MOOD.trees, 640)
    for _ in range(90):
        pic.circle(dice.uniform(-200, 1440), dice.uniform(200, 1600), dice.uniform(2.5, 6), "#ffffff", 0, alpha=0.7)


def heap(pic, x, y, r):
    pic.path(trace("M", x - r, y, "c", r * 0.3, -r * 0.8, r * 1.5, -r * 0.9, 2 * r, 0, "q", -r, r * 0.24, -2 * r, "0Z"), pic.ball(*SNOW), 5)


def ruin(pic, _):
    pic.shadow(360, 940, 210, 34)
    pic.box(440, 720, 56, 210, 6, pic.barrel(*STONE))
    for x, y, length, turn in ((340, 916, 320, 0), (290, 880, 220, 0), (260, 844, 150, -3), (360, 810, 270, -38)):
        plank(pic, x, y, length, turn, OLD_WOOD, 38)
    for x, y, r in ((250, 828, 62), (468, 726, 38), (450, 944, 90)):
        heap(pic, x, y, r)


def cabin(pic, _):
    pic.shadow(360, 945, 220, 34)
    pic.box(440, 540, 58, 150, 6, pic.barrel(*STONE))
    heap(pic, 469, 546, 38)
    pic.polygon([(210, 760), (360, 600), (510, 760)], pic.slope(*WOOD[1:]))
    for y in range(924, 740, -36):
        plank(pic, 360, y, 340, width=40)
        for x in (204, 516):
            pic.circle(x, y, 19, pic.ball(PAPER[1], WOOD[0], WOOD[1]), 5)
    pic.path(parts.arch(410, 944, 88, 150), pic.slope(*RED[1:]))
    pic.circle(434, 880, 6, BRASS[1], 3)
    for x, y, r in ((284, 846, 32), (360, 700, 22)):
        pic.circle(x, y, r, pic.ball("#5d6488", "#3b3c5e", INK), 5)
    rod(pic, "M176 772 L360 590 L544 772", WOOD[2], 26)
    pic.path("M146 764 C150 730 320 560 360 546 C400 560 570 730 574 764 Q548 784 520 744 Q490 740 468 694 Q430 684 412 640 Q384 634 360 604 Q336 634 308 640 Q290 684 252 694 Q230 740 200 744 Q172 784 146 764Z", pic.ball(*SNOW), 5)


def hearth(pic, _):
    pic.ellipse(320, 960, 160, 70, pic.glow("#ffb85a", 0.65), 0)
    parts.window(pic, 284, 846, 32)
    parts.window(pic, 360, 700, 22)
    for x, y, r in ((474, 490, 18), (492, 452, 25), (524, 410, 33)):
        pic.circle(x, y, r, "#f4f0ff", 0, alpha=0.7)


def garland(pic, _):
    for start, end in (((196, 764), (360, 750)), ((360, 750), (524, 764))):
        for (x, y), colors in zip(hang(pic, start, end, 18, 4), GAY):
            pic.circle(x, y + 12, 34, pic.glow(colors[0], 0.8), 0)
            pic.ellipse(x, y + 12, 10, 13, pic.ball("#ffffff", *colors[:2]), 3.5)
    for turn in range(0, 360, 40):
        pic.circle(*polar(410, 846, 22, turn), 11, pic.ball(*NEEDLES), 3)
    pic.path("M410 868 l-17 -9 v20Z M410 868 l17 -9 v20Z", HONEY[1], 3)


def stump(pic, _):
    pic.shadow(900, 975, 110, 24)
    rod(pic, "M920 900 L960 820 M944 852 L984 846", OLD_WOOD[1], 10)
    pic.path("M820 980 Q852 950 850 880 H950 Q948 950 980 980 Q900 1000 820 980Z", pic.barrel(*OLD_WOOD))
    heap(pic, 900, 886, 60)


def tall_fir(pic, _):
    pic.shadow(900, 985, 180, 30)
    post(pic, 900, 920, 992, 52)
    for foot, half in SKIRTS:
        top = foot - 90 - half * 0.6
        sides = trace("M", 900 - half, foot, "Q", 900 - half * 0.4, foot - 70, 900, top, "Q", 900 + half * 0.4, foot - 70, 900 + half, foot)
        pic.path(sides + trace(" q", -half / 4, 36, -half / 2, 0) * 4 + "Z", pic.ball(*NEEDLES))
        pic.stroke(trace("M", 914 - half, foot - 2, *["q", (half - 7) / 4, 26, (half - 7) / 2, 0] * 4), SNOW[1], 10)


def baubles(pic, _):
    for row, (foot, half) in enumerate(SKIRTS):
        left, right = (900 - half * 0.62, foot - 54), (900 + half * 0.62, foot - 54)
        for i, (x, y) in enumerate(hang(pic, left, right, 12, 4 - row * 2 // 3)):
            pic.circle(x, y + 12, 16, pic.ball(*GAY[(i + row * 2) % 5]), 4)
    for x, size, colors in ((800, 64, RED), (990, 54, BLUE)):
        pic.box(x - size / 2, 1020 - size, size, size, 7, pic.ball(*colors), 5)
        pic.box(x - 6, 1020 - size, 12, size, 0, BRASS[0], 3)
        pic.path(f"M{x} {1020 - size} c-34 -30 -34 6 0 0 c34 -30 34 6 0 0Z", BRASS[0], 3.5)


def tree_star(pic, _):
    pic.circle(900, 470, 110, pic.glow("#ffe9b0", 0.95), 0)
    pic.path(rounded(star(900, 470, 5, 58, 28), 8), pic.ball(*LIGHT), 5)


def drift(pic, _):
    pic.shadow(350, 1330, 170, 26)
    rod(pic, "M400 1270 L440 1190 M424 1222 L462 1214", OLD_WOOD[1], 8)
    for x, y, r in ((310, 1316, 120), (430, 1330, 84)):
        heap(pic, x, y, r)


def snowman(pic, _):
    pic.shadow(320, 1350, 120, 26)
    rod(pic, "M262 1226 L196 1176 M216 1190 L190 1200 M378 1226 L444 1170 M426 1186 L424 1156", WOOD[1], 6)
    pic.ellipse(320, 1276, 92, 80, pic.ball(*SNOW))
    pic.circle(320, 1160, 60, pic.ball(*SNOW))
    pic.path("M346 1210 L356 1284 L388 1276 L372 1204Z", pic.slope(*RED), 5)
    pic.path("M266 1192 Q320 1220 374 1192 L380 1214 Q320 1248 260 1214Z", pic.slope(*RED), 5)
    eyes(pic, 320, 1152, 22, 8)
    pic.path("M318 1160 L362 1176 L316 1178Z", "#f2903a", 3.5)
    for y in (1262, 1296):
        pic.circle(314, y, 8, INK, 0)
    pic.path("M262 1128 C262 1066 378 1066 378 1128 Q320 1112 262 1128Z", pic.ball(*WOOD), 5)
    pic.box(314, 1060, 12, 24, 4, WOOD[2], 4)


def sledge(pic, _):
    pic.shadow(520, 1452, 110, 16)
    rod(pic, "M430 1446 H580 Q624 1446 616 1404 M466 1446 V1412 M554 1446 V1412", BRASS[1], 8)
    plank(pic, 510, 1404, 176, colors=RED)
    pic.box(462, 1358, 80, 34, 16, pic.slope(*BLUE), 5)
    pic.stroke("M484 1362 v26 M520 1362 v26", PAPER[0], 6)


def campfire(pic, dice):
    pic.ellipse(920, 1310, 200, 140, pic.glow("#ffa84a", 0.75), 0)
    for turn in (-16, 16):
        plank(pic, 920, 1326, 160, turn, width=30)
    pic.path("M924 1170 C934 1216 980 1236 976 1284 C972 1340 868 1340 864 1284 C862 1260 876 1244 886 1228 L898 1250 C896 1216 906 1194 924 1170Z", pic.slope("#fff0a0", "#ffab3c", "#e2502c"), 5)
    pic.path("M920 1252 C930 1276 948 1284 944 1302 C938 1326 902 1326 896 1302 C894 1284 914 1276 920 1252Z", LIGHT[0], 0)
    for x, y in ((820, 1340), (1020, 1340), (862, 1366), (978, 1366), (920, 1374)):
        pic.path(blob(x, y, uneven(dice, 29, 6), 0.7), pic.ball(*STONE), 5)


OBJECTS = (
    (ruin, (145, 685, 440, 300)),
    (cabin, (135, 505, 460, 485)),
    (hearth, (155, 370, 410, 665)),
    (garland, (175, 730, 370, 160)),
    (stump, (785, 800, 240, 210)),
    (tall_fir, (705, 475, 395, 550)),
    (baubles, (755, 550, 280, 480)),
    (tree_star, (785, 355, 230, 230)),
    (drift, (175, 1175, 365, 190)),
    (snowman, (175, 1050, 285, 335)),
    (sledge, (405, 1345, 240, 130)),
    (campfire, (715, 1160, 410, 295)),
)
PASSING = (ruin, stump, drift)
SIGNS = {"Garland": (362, 806, 96), "Baubles": (852, 850, 96), "TreeStar": (834, 404, 132)}
MARKERS = {"Cabin": (360, 700), "Fir": (900, 830), "Snow": (520, 1290), "Fire": (920, 1330)}
