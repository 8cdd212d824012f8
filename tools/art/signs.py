"""The signs that the kit's own controls wear."""

from icons import CREAM, LINE, RED, sign
from palette import BRASS, INK, LEAF
from svg import Picture, rounded


def video(pic):
    pic.box(7, 17, 82, 62, 14, pic.slope("#8a6ad0", "#4a3288"), LINE)
    for x in range(17, 78, 14):
        for y in (23, 67):
            pic.box(x, y, 7, 6, 2, CREAM, 0, alpha=0.8)
    pic.path(rounded([(37, 31), (68, 48), (37, 65)], 5), CREAM, 4)


def ad_free(pic):
    with pic.group("translate(14 14) scale(0.71)"):
        video(pic)
    for color, line in ((INK, 17), (RED[1], 9)):
        pic.circle(48, 48, 38, "none", line, ink=color)
        pic.stroke("M22 74 L74 22", color, line)


def back(pic):
    sign(pic, "M58 22 L32 48 L58 74")


def clock(pic):
    pic.circle(48, 48, 41, pic.ball(*BRASS), LINE)
    pic.circle(48, 48, 30, CREAM, 4)
    pic.stroke("M48 29 L48 49 L62 57", INK, 7)


def upgrade(pic):
    arrow = [(48, 4), (90, 52), (66, 52), (66, 88), (30, 88), (30, 52), (6, 52)]
    pic.path(rounded(arrow, 7), pic.slope(*LEAF), LINE)


SIGNS = {"Video": video, "AdFree": ad_free, "Back": back, "Clock": clock, "Upgrade": upgrade}


def draw(art):
    for name, draw_sign in SIGNS.items():
        pic = Picture(96)
        draw_sign(pic)
        pic.save(art / f"Icons/{name}.svg")
