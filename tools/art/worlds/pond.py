"""The Moonlit Pond: a hut on stilts, a jetty and what lives on the water."""

from palette import BRASS, INK, LEAF, MOSS, PAPER, WOOD
from places import mirefen
from scenery import leafy, reeds, stone, tree
from svg import blob, trace

from . import parts
from .parts import BLUE, GAY, HONEY, LIGHT, OLD_WOOD, PINK, RED, eyes, hang, leaf, paper_lantern, plank, post, rod

SHORE = (430, 470, 560, 570, 520, 455, 430, 470, 550, 580, 540, 470)


def ripple(pic, x, y, r):
    pic.ellipse(x, y, r, r * 0.26, "#0c2030", 0, alpha=0.3)
    pic.ellipse(x, y, r, r * 0.26, "none", 3, ink="#bff0ec", alpha=0.4)


def ground(pic, dice):
    parts.draw_sky(pic, dice, ("#141b34", "#1a2848", "#244860", "#4c8484", "#a4d0ac", "#a4d0ac"), 500)
    pic.circle(900, 170, 330, pic.glow("#e8f8d0", 0.55), 0)
    pic.circle(900, 170, 84, pic.ball("#ffffff", "#f4f8dc", "#c8dcc0"), 0)
    for x, y, r in ((872, 150, 16), (926, 196, 21), (918, 132, 9)):
        pic.circle(x, y, r, "#c8dcc0", 0, alpha=0.7)
    parts.draw_ridges(pic, dice, ("#54847c", "#3c6468", "#284850"), 500)
    parts.draw_floor(pic, ("#4c7860", "#406c58", "#345c50", "#243c44"), 500)
    parts.draw_tufts(pic, dice, ("#6c9c6c", "#5c8c64", "#284c48"), 540)
    pic.path(blob(621, 1010, [r + 26 for r in SHORE], 0.96), "#7c7c60", 0)
    pic.path(blob(621, 1010, [r + 4 for r in SHORE], 0.96), "#203c48", 0)
    pic.path(blob(621, 1022, SHORE, 0.94), pic.slope("#58a4a4", "#34788c", "#245470"), 0)
    pic.ellipse(860, 800, 200, 200, pic.glow("#e8f8d0", 0.4), 0)
    for y in range(700, 920, 26):
        half = dice.uniform(24, 70)
        pic.stroke(trace("M", 870 - half + dice.uniform(-16, 16), y, "h", 2 * half), "#f4f8dc", 7, alpha=0.5)
    for _ in range(26):
        x, y = dice.uniform(220, 960), dice.uniform(740, 1320)
        pic.stroke(trace("M", x, y, "h", dice.uniform(24, 60)), "#bff0ec", 4, alpha=0.22)
    parts.draw_wood(pic, dice, tree, mirefen.MOOD.trees, 600)
    for x, y in ((660, 612), (1040, 730), (1150, 1130), (96, 1130), (130, 1230), (860, 1430), (1030, 1340)):
        with pic.group(f"translate({x} {y}) scale(1.7)"):
            reeds(pic, dice, 0, 0)
    for x, y, size in ((700, 1470, 30), (748, 1484, 18), (190, 1390, 26), (820, 610, 22)):
        stone(pic, dice, x, y, size)


def stilts(pic, colors, tops):
    for x, top in zip((236, 330, 424, 506), tops):
        ripple(pic, x, 922, 40)
        post(pic, x, top, 924, 24, colors)


def wreck(pic, dice):
    stilts(pic, OLD_WOOD, (800, 780, 846, 820))
    for x, y, length, turn in ((270, 730, 150, -84), (306, 716, 176, -78), (344, 748, 110, -96), (400, 730, 200, 38)):
        plank(pic, x, y, length, turn, OLD_WOOD, 34)
    plank(pic, 350, 818, 290, 9, OLD_WOOD)
    pic.path(leafy(dice, 250, 792, 42, 6, 0.5), pic.ball(*MOSS), 4)


def hut(pic, _):
    stilts(pic, WOOD, (810,) * 4)
    pic.path("M240 810 L250 620 H490 L500 810Z", pic.barrel(*WOOD))
    pic.stroke("M290 630 L286 806 M450 630 L454 806 M370 630 V680", WOOD[2], 4, alpha=0.6)
    pic.path(parts.arch(410, 810, 76, 130), pic.slope(*BLUE[1:]), 5)
    pic.circle(430, 756, 6, BRASS[1], 3)
    pic.circle(308, 726, 29, pic.ball("#5d6488", "#3b3c5e", INK), 5)
    plank(pic, 370, 818, 340, width=30)
    pic.path("M190 664 C250 610 320 520 370 440 C420 520 490 610 550 664" + " q-22 30 -45 4 q-22 24 -45 -4" * 4 + "Z", pic.ball(*HONEY))
    pic.stroke("M350 510 L290 640 M372 520 V650 M394 510 L452 640 M300 580 L240 650 M440 580 L500 650", HONEY[2], 4, alpha=0.6)
    pic.box(346, 462, 48, 18, 8, pic.slope(*RED), 4)


def hut_light(pic, _):
    pic.ellipse(370, 770, 170, 130, pic.glow("#ffb85a", 0.45), 0)
    parts.window(pic, 308, 726, 29)
    pic.path(parts.arch(410, 804, 76, 124), pic.slope(*reversed(LIGHT)), 5)
    pic.stroke("M522 680 V704", INK, 4)
    paper_lantern(pic, 522, 730, 21)


def bunting(pic, _):
    ripple(pic, 790, 800, 36)
    post(pic, 790, 560, 802, 18)
    pic.circle(790, 556, 14, pic.ball(*BRASS), 4)
    for (x, y), colors in zip(hang(pic, (420, 520), (784, 580), 40, 6), GAY * 2):
        pic.polygon([(x - 23, y - 2), (x + 23, y + 2), (x, y + 58)], pic.slope(*colors), 4)


def old_posts(pic, _):
    for x, y, height in ((300, 1330, 70), (450, 1340, 96), (330, 1210, 84), (460, 1200, 50)):
        ripple(pic, x, y, 42)
        pic.path(f"M{x - 15} {y} v{-height} l12 12 l8 -20 l10 16 V{y}Z", pic.barrel(*OLD_WOOD), 5)
    plank(pic, 384, 1270, 150, -24, OLD_WOOD)


def jetty(pic, _):
    for x in (318, 472):
        ripple(pic, x, 1180, 36)
        post(pic, x, 1084, 1182)
    for i in range(9):
        plank(pic, 395 - i * 4, 1144 + i * 36, 170 + i * 8, (-1, 1.5, 0)[i % 3], width=38)
    for x in (256, 470):
        post(pic, x, 1370, 1470, 30)
        pic.stroke(f"M{x - 14} 1396 h28 m-28 10 h28", PAPER[1], 6)


def boat(pic, _):
    ripple(pic, 680, 1296, 170)
    pic.stroke("M482 1110 Q500 1230 536 1204", PAPER[1], 5)
    pic.path("M530 1200 Q680 1150 830 1212 Q690 1290 530 1200Z", pic.slope(WOOD[2], WOOD[1]))
    plank(pic, 680, 1210, 70, 84, width=32)
    pic.path("M530 1200 Q690 1280 830 1212 C820 1280 760 1308 690 1308 C600 1308 544 1270 530 1200Z", pic.slope(*RED))
    pic.stroke("M548 1230 Q690 1300 814 1240", PAPER[0], 8)
    rod(pic, "M700 1186 L796 1300", WOOD[0], 8)
    pic.ellipse(808, 1314, 30, 13, pic.slope(*WOOD), 4, transform="rotate(50 808 1314)")


def jetty_lamp(pic, _):
    pic.ellipse(380, 1150, 150, 90, pic.glow("#ffb85a", 0.55), 0)
    rod(pic, "M318 1090 V986 Q318 950 354 950 H386", WOOD[1], 13)
    pic.stroke("M380 954 V980", INK, 4)
    paper_lantern(pic, 380, 1012, 29)


def driftwood(pic, dice):
    for x, y, r in ((860, 1060, 90), (980, 1110, 60), (770, 1010, 50)):
        pic.path(leafy(dice, x, y, r, 9, 0.36), "#5c7040", 0, alpha=0.85)
    rod(pic, "M780 1070 Q860 1020 990 1060 M860 1044 L890 960 M878 996 L836 966 M940 1050 L986 990", OLD_WOOD[1], 15)


def lily_pad(pic, x, y, r):
    ripple(pic, x, y + 6, r + 12)
    notch = trace("M", x, y, "l", r * 0.94, -r * 0.14, "a", r, r * 0.42, "0 1 0", "0", r * 0.26, "Z")
    pic.path(notch, pic.ball(*LEAF), 4)


def lilies(pic, _):
    for x, y, r in ((760, 990, 54), (1020, 980, 52), (890, 1076, 92), (1040, 1120, 50), (730, 1090, 38)):
        lily_pad(pic, x, y, r)
    for x, y in ((756, 990), (1016, 980), (1036, 1120)):
        for turn in (-78, 78, -42, 42, 0):
            leaf(pic, x, y, 52, turn, PINK)
        pic.circle(x, y - 8, 9, BRASS[0], 3)


def frog_king(pic, _):
    skin = ("#dcf584", "#83c63c", "#3b7d36")
    for side in (-1, 1):
        pic.ellipse(880 + side * 52, 1056, 28, 24, pic.ball(*skin), 5)
    pic.ellipse(880, 1026, 60, 54, pic.ball(*skin), 5)
    pic.ellipse(880, 1052, 34, 24, PAPER[0], 0)
    pic.path("M860 976 L854 936 L870 950 L880 928 L890 950 L906 936 L900 976Z", pic.slope(*BRASS), 4)
    for side in (-1, 1):
        pic.circle(880 + side * 34, 982, 20, pic.ball("#ffffff", PAPER[0], skin[1]), 5)
        pic.ellipse(880 + side * 30, 1078, 18, 9, pic.ball(*skin), 4)
        pic.ellipse(880 + side * 42, 1016, 9, 6, PINK[1], 0, alpha=0.8)
    eyes(pic, 880, 984, 33, 9)
    pic.stroke("M856 1012 Q880 1032 904 1012", INK, 5)


def floating_lights(pic, _):
    for x, y, colors in ((600, 900, HONEY), (730, 860, PINK), (600, 1040, RED), (980, 850, HONEY), (860, 910, HONEY)):
        pic.ellipse(x, y + 22, 60, 26, pic.glow("#ffd071", 0.8), 0)
        pic.ellipse(x, y, 32, 10, pic.slope(*WOOD), 4)
        paper_lantern(pic, x, y - 28, 23, colors)


OBJECTS = (
    (wreck, (185, 615, 370, 330)),
    (bunting, (405, 505, 430, 315)),
    (hut, (175, 425, 390, 520)),
    (hut_light, (195, 635, 395, 270)),
    (floating_lights, (525, 755, 530, 340)),
    (driftwood, (705, 935, 350, 210)),
    (lilies, (670, 915, 445, 240)),
    (frog_king, (790, 915, 180, 180)),
    (old_posts, (245, 1105, 270, 260)),
    (jetty_lamp, (225, 925, 310, 320)),
    (jetty, (230, 1070, 290, 410)),
    (boat, (470, 1095, 390, 260)),
)
PASSING = (wreck, driftwood, old_posts)
SIGNS = {"Lilies": (692, 905, 130), "FloatingLights": (668, 778, 124)}
MARKERS = {"Hut": (370, 640), "Jetty": (400, 1230), "Water": (960, 1040)}
