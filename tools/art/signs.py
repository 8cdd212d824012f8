"""The signs that the kit's own controls and the settings wear."""

from icons import CREAM, LINE, RED, save_icons, sign
from palette import BRASS, INK, LEAF, PAPER
from svg import rounded, star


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


def language(pic):
    pic.circle(48, 48, 41, pic.ball("#d6f4ff", "#6cc0e6", "#2f74ac"), LINE)
    pic.path("M24 22 Q40 12 46 22 Q48 32 38 36 Q42 48 32 52 Q20 46 15 36Z", pic.slope(*LEAF), 0)
    pic.path("M58 44 Q72 34 84 46 Q82 68 64 80 Q58 72 61 63 Q50 56 58 44Z", pic.slope(*LEAF), 0)
    pic.ellipse(48, 48, 19, 41, "none", 3, alpha=0.7)
    pic.stroke("M7 48 L89 48 M16 24 Q48 35 80 24 M16 72 Q48 61 80 72", INK, 3, alpha=0.7)
    pic.circle(48, 48, 41, "none", LINE)


def mail(pic):
    pic.box(7, 19, 82, 60, 10, pic.slope(*PAPER), LINE)
    pic.stroke("M11 75 L37 49 M85 75 L59 49", PAPER[2], 4)
    pic.path(rounded([(8, 20), (88, 20), (48, 58)], 8), CREAM, 4)
    pic.circle(48, 53, 10, pic.ball(*RED), 4)


def ticket(pic):
    with pic.group("rotate(-14 48 48)"):
        edge = "M9 24 L87 24 L87 39 A9 9 0 0 0 87 57 L87 72 L9 72 L9 57 A9 9 0 0 0 9 39Z"
        pic.path(edge, pic.slope(*BRASS), LINE)
        pic.polygon(star(48, 49, 5, 17, 8), CREAM, 3)


def privacy(pic):
    shield = "M48 7 Q64 18 84 18 Q88 68 48 90 Q8 68 12 18 Q32 18 48 7Z"
    pic.path(shield, pic.slope(*LEAF), LINE)
    pic.path("M42 47 A11 11 0 1 1 54 47 L58 67 L38 67Z", CREAM, 4)


def friends(pic):
    for x, y, colors in ((64, 28, LEAF), (35, 37, BRASS)):
        pic.path(f"M{x - 26} {y + 50} Q{x - 26} {y + 16} {x} {y + 16} Q{x + 26} {y + 16} {x + 26} {y + 50}Z",
                 pic.slope(*colors), LINE)
        pic.circle(x, y, 17, pic.ball(*PAPER), LINE)


SIGNS = {"Video": video, "AdFree": ad_free, "Back": back, "Clock": clock, "Upgrade": upgrade}
SIGNS |= {"Language": language, "Mail": mail, "Ticket": ticket, "Privacy": privacy, "Friends": friends}


def draw(art):
    save_icons(art / "Icons", SIGNS, large=("Video",))
