"""The Lantern Garden: a well, a flower bed and a bower, at dusk."""

from palette import BRASS, INK, LEAF, MOSS, PAPER, STONE, WOOD
from places import hollow
from scenery import bush, lantern, leafy, mushroom, tree, uneven
from svg import blob, polar, rounded, trace

from . import parts
from .parts import GAY, HONEY, OLD_WOOD, PINK, RED, flower, hang, leaf, paper_lantern, plank, post, rod

BED = [(x, 1188 + row * 62) for row, first in enumerate((215, 172, 215)) for x in range(first, 530, 86)]


def ground(pic, dice):
    parts.draw_sky(pic, dice, ("#1c1c3c", "#302c54", "#5c4a70", "#b8707c", "#f8b080", "#f8b080"), 520)
    pic.ellipse(420, 330, 720, 330, pic.glow("#ffc48a", 0.7), 0)
    parts.draw_ridges(pic, dice, ("#8a6280", "#5b5174", "#364c62"), 520)
    parts.draw_floor(pic, ("#5c8a70", "#4e7c6a", "#3f6a62", "#2c4b52"), 520)
    for x, y, r in ((330, 900, 420), (900, 900, 420), (560, 1300, 520)):
        pic.ellipse(x, y, r, r * 0.55, pic.glow("#a4cc8c", 0.45), 0)
    pic.stroke("M-40 585 H1290 M-40 625 H1290", "#8c7468", 12)
    for x in range(-20, 1280, 52):
        pic.path(f"M{x} 656 V566 l15 -22 l15 22 V656Z", pic.slope("#e4cca8", "#a08878"), 0)
    for x, size in ((110, 62), (210, 44), (590, 50), (660, 38), (1120, 64)):
        bush(pic, dice, x, 650, size, hollow.MOOD.trees[0])
    parts.draw_tufts(pic, dice, ("#74a985", "#659a7a", "#2f5657"), 700)
    stones = ((700, 1530), (720, 1430), (700, 1335), (672, 1245), (650, 1160), (660, 1080), (560, 1040), (465, 1005))
    for x, y in stones + ((745, 1030), (830, 990)):
        shape = uneven(dice, 20 + y / 36, 7, 0.1)
        pic.path(blob(x, y + 7, shape, 0.52), "#6d5858", 0)
        pic.path(blob(x, y, shape, 0.5), pic.slope("#d8bc98", "#b8967c"), 0)
    parts.draw_wood(pic, dice, tree, hollow.MOOD.trees, 620)
    for x, y, size in ((1110, 1440, 26), (1070, 1458, 16), (130, 1040, 20), (600, 760, 16)):
        mushroom(pic, x, y, size, RED)
    lantern(pic, 820, 1440)


def rubble(pic, dice):
    pic.shadow(320, 935, 170, 40)
    pic.path("M200 850 V925 Q320 975 440 925 V880 L404 868 L380 896 L330 884 L300 846Z", pic.barrel(*OLD_WOOD))
    pic.path("M200 850 Q230 812 300 812 L318 836 L372 826 L440 880 L404 868 L380 896 L330 884 L300 846Z", "#241c34")
    pic.stroke("M204 890 Q260 915 322 916 M250 868 V906 M290 916 V946 M372 912 V944", OLD_WOOD[2], 4)
    plank(pic, 384, 812, 170, -52, OLD_WOOD)
    for x, y, r in ((186, 946, 30), (452, 950, 26), (400, 968, 18)):
        pic.path(blob(x, y, uneven(dice, r, 6), 0.7), pic.ball(*STONE), 5)
    pic.path(leafy(dice, 236, 846, 38, 6, 0.5), pic.ball(*MOSS), 4)


def well(pic, _):
    pic.shadow(320, 945, 165, 40)
    pic.path("M196 826 V930 Q320 1000 444 930 V826Z", pic.barrel(*STONE))
    pic.stroke("M198 868 Q320 934 442 868 M198 900 Q320 966 442 900", STONE[2], 4)
    pic.stroke("M240 858 v28 M320 872 v28 M400 858 v28 M276 898 v30 M364 898 v30 M232 918 v28 M320 934 v30", STONE[2], 4)
    pic.ellipse(320, 826, 132, 48, pic.slope("#e4deea", STONE[0]))
    pic.ellipse(320, 824, 94, 27, pic.slope("#1c2448", "#4d9fc4"), 5)
    pic.stroke("M286 832 h40 m14 6 h22", "#d8f4ff", 4, alpha=0.7)


def well_roof(pic, _):
    for x in (208, 432):
        post(pic, x, 630, 832)
    plank(pic, 320, 700, 236, width=22)
    rod(pic, "M446 700 h22 v30 h16", BRASS[1], 6)
    rod(pic, "M320 690 V748", PAPER[2], 5)
    pic.path("M288 752 H352 L344 802 H296Z", pic.barrel(*WOOD), 5)
    pic.stroke("M292 768 H348 M296 788 H344", BRASS[1], 5)
    pic.path("M152 660 C220 620 280 560 320 506 C360 560 420 620 488 660 Q320 690 152 660Z", pic.ball(*RED))
    for y, first, count in ((582, 278, 2), (616, 236, 4), (648, 194, 6)):
        pic.stroke(f"M{first} {y}" + " q21 24 42 0" * count, RED[2], 4, alpha=0.7)
    pic.circle(320, 502, 14, pic.ball(*BRASS), 5)


def well_flowers(pic, dice):
    for x, y in [(208 + dice.uniform(-12, 12), y) for y in range(700, 840, 26)]:
        leaf(pic, x, y, 42, dice.choice((-70, 70)))
    for x, y in ((200, 716), (216, 776)):
        flower(pic, x, y, 19, PINK)
    for x, y, colors in ((186, 968, GAY[4]), (452, 972, HONEY)):
        for turn in (-60, -20, 25, 62):
            leaf(pic, x, y - 30, 66, turn)
        pic.path(f"M{x - 38} {y - 34} h76 l-12 58 h-52Z", pic.barrel("#f0a078", "#c86c4c", "#84403c"), 5)
        for dx, dy in ((-28, -62), (26, -66), (-2, -92)):
            flower(pic, x + dx, y + dy, 24, colors)


def brambles(pic, dice):
    pic.shadow(340, 1310, 230, 50)
    for x, y, r in ((220, 1250, 86), (450, 1256, 90), (336, 1226, 104)):
        pic.path(leafy(dice, x, y, r, 9, 0.74), pic.ball("#6c6a58", "#4a4650", "#2e2745"), 5)
    for x, y, r in ((200, 1300, 64), (300, 1310, 92), (410, 1306, 76), (490, 1310, 52)):
        for turn in range(-70, 90, 35):
            pic.polygon([polar(x, y, r, turn - 7), polar(x, y, r + 24, turn), polar(x, y, r, turn + 7)], "#b09078", 3)
        rod(pic, trace("M", x - r, y, "a", r, r, "0 0 1", 2 * r, 0), "#8c6858", 8)


def bed(pic, _):
    pic.shadow(340, 1350, 250, 36)
    pic.path(rounded([(140, 1156), (560, 1156), (586, 1344), (104, 1344)], 22), pic.slope("#5c3c38", "#7c5240"))
    pic.stroke("M160 1196 H540 M150 1258 H550 M140 1318 H560", "#432a30", 14, alpha=0.6)
    plank(pic, 345, 1354, 496, width=36)
    for x in (108, 582):
        post(pic, x, 1318, 1380, 30)
    for x, y in BED:
        leaf(pic, x, y, 30, -45)
        leaf(pic, x, y, 34, 40)


def blooms(pic, dice):
    for i, (x, y) in enumerate(BED):
        top = y - dice.uniform(58, 78)
        rod(pic, trace("M", x, y, "V", top), LEAF[1], 4)
        leaf(pic, x, y - 4, 46, -52)
        leaf(pic, x, y - 4, 46, 52)
        flower(pic, x, top, 31, GAY[i * 2 % 5])


def beehive(pic, _):
    pic.shadow(1010, 1320, 110, 26)
    pic.path("M946 1250 L936 1318 Q1010 1342 1084 1318 L1074 1250Z", pic.barrel(*WOOD))
    pic.ellipse(1010, 1250, 84, 22, pic.slope(WOOD[0], PAPER[2]))
    for y, width in ((1214, 152), (1184, 148), (1154, 130), (1126, 100), (1104, 58)):
        pic.box(1010 - width / 2, y, width, 40, 20, pic.ball(*HONEY), 5)
    pic.path(parts.arch(1010, 1252, 40, 44), INK, 0)
    for x, y in ((906, 1140), (1102, 1120), (950, 1074)):
        pic.ellipse(x + 2, y - 15, 9, 12, "#eaf8ff", 3)
        pic.ellipse(x, y, 18, 13, pic.ball(*HONEY), 4)
        pic.stroke(f"M{x - 2} {y - 11} v22 m9 -21 v20", INK, 4)


def fallen_log(pic, dice):
    pic.shadow(900, 915, 180, 32)
    rod(pic, "M900 850 L930 780 M918 808 L962 796", OLD_WOOD[1], 13)
    with pic.group("rotate(-7 900 880)"):
        pic.box(750, 836, 310, 86, 36, pic.slope(*OLD_WOOD))
        pic.stroke("M830 862 h110 M880 896 h130", OLD_WOOD[2], 4)
        pic.ellipse(776, 879, 30, 43, "#b8a090")
        pic.ellipse(776, 879, 15, 24, "#43364c", 0)
        pic.path(leafy(dice, 990, 842, 50, 7, 0.4), pic.ball(*MOSS), 4)
    mushroom(pic, 860, 940, 22, HONEY)


def bench(pic, _):
    pic.shadow(900, 930, 160, 26)
    for x in (800, 1000):
        post(pic, x, 764, 930, 22)
    for y in (786, 824):
        plank(pic, 900, y, 250)
    pic.path(rounded([(778, 852), (1022, 852), (1042, 892), (758, 892)], 10), pic.slope(*WOOD), 5)
    pic.path(rounded([(800, 806), (868, 800), (874, 866), (798, 870)], 16), pic.ball(*parts.BLUE), 5)
    flower(pic, 835, 835, 15, PAPER)


def rose_arch(pic, dice):
    pic.shadow(900, 900, 200, 24)
    rod(pic, "M736 900 V690 A164 164 0 0 1 1064 690 V900", PAPER[1], 20)
    spots = [polar(900, 690, 164, turn) for turn in range(-90, 91, 18)]
    spots += [(x, y) for x in (736, 1064) for y in (744, 800, 856)]
    for x, y in spots:
        pic.path(leafy(dice, x, y, 36, 6), pic.ball(*LEAF), 4)
    for i, (x, y) in enumerate(spots):
        if i % 3 != 1:
            flower(pic, x + dice.uniform(-12, 12), y + dice.uniform(-12, 12), 21, (RED, PINK)[i % 2])


def lantern_string(pic, _):
    pic.ellipse(900, 740, 170, 150, pic.glow("#ffb85a", 0.4), 0)
    for (x, y), colors in zip(hang(pic, (760, 630), (1040, 630), 36, 4), (HONEY, RED, HONEY, PINK)):
        paper_lantern(pic, x, y + 32, 24, colors)


OBJECTS = (
    (rubble, (140, 720, 370, 270)),
    (well, (150, 765, 350, 230)),
    (well_roof, (140, 475, 360, 370)),
    (well_flowers, (110, 665, 420, 340)),
    (rose_arch, (680, 475, 440, 460)),
    (fallen_log, (715, 760, 385, 200)),
    (bench, (735, 750, 345, 215)),
    (lantern_string, (720, 580, 360, 320)),
    (brambles, (100, 1120, 490, 250)),
    (bed, (85, 1140, 525, 255)),
    (blooms, (115, 1070, 470, 250)),
    (beehive, (875, 1035, 260, 320)),
)
PASSING = (rubble, fallen_log, brambles)
SIGNS = {"WellFlowers": (377, 850, 150), "LanternString": (828, 626, 144)}
MARKERS = {"Well": (320, 800), "Bed": (345, 1190), "Bower": (900, 780), "Hive": (1005, 1210)}
