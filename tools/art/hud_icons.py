"""What the buttons of the battle and of the village show, 96 wide like all icons."""

from icons import CREAM, LINE, PURPLE, RED, coin, gold_star, save_icons, shining_star, sign
from palette import BRASS, INK, LEAF, PAPER, STONE, WOOD
from svg import polar, rounded, star, trace

BLUE = ("#bfeaf7", "#4d9fc4", "#2a5f8c")
GAIN = ("#eaffb0", "#9bd84a", "#4f9236")


def arrow_up(pic, x, y, size):
    with pic.group(f"translate({x} {y}) scale({size / 96:.2f})"):
        corners = [(48, 6), (90, 52), (66, 52), (66, 90), (30, 90), (30, 52), (6, 52)]
        pic.path(rounded(corners, 6), pic.slope(*GAIN), LINE * 96 / size)


def turret(pic):
    pic.path("M26 88 L30 40 L66 40 L70 88Z", pic.barrel(*STONE), LINE)
    pic.path(
        "M20 44 L20 14 L33 14 L33 24 L42 24 L42 14 L54 14 L54 24 L63 24 L63 14 L76 14 L76 44Z",
        pic.barrel("#efeaf4", *STONE[:2]),
        LINE,
    )
    pic.path("M40 88 L40 68 A8 8 0 0 1 56 68 L56 88Z", "#ffd667", 4)


def booster_coins(pic):
    with pic.group("translate(0 4) scale(0.86)"):
        coin(pic)
    arrow_up(pic, 48, 46, 46)


def booster_towers(pic):
    with pic.group("translate(-8 0)"):
        turret(pic)
    pic.polygon(
        [(76, 26), (50, 64), (66, 64), (60, 92), (91, 52), (74, 52)], pic.slope("#fffbe0", "#ffd255", "#ee8a2c"), LINE
    )


def booster_auto_merge(pic):
    for turn, colors in ((0, GAIN), (180, BLUE)):
        with pic.group(f"rotate({turn} 48 48)"):
            pic.path(
                "M8 44 C10 12 50 -2 72 20 L82 10 L86 46 L50 42 L60 32 C46 20 28 28 25 44Z", pic.slope(*colors), LINE
            )


def tower_menu(pic):
    with pic.group("translate(-8 0)"):
        turret(pic)
    arrow_up(pic, 48, 44, 46)


def village(pic):
    pic.path("M24 88 C20 72 26 58 28 46 L68 46 C70 58 76 72 72 88Z", pic.barrel(*PAPER), LINE)
    pic.path("M6 48 C8 20 30 8 48 8 C66 8 88 20 90 48 C72 58 24 58 6 48Z", pic.ball(*RED), LINE)
    for x, y, r in ((28, 34, 7), (52, 22, 5), (68, 38, 6)):
        pic.circle(x, y, r, CREAM, 0)
    pic.path("M39 88 L39 72 A9 9 0 0 1 57 72 L57 88Z", "#ffd667", 4)


def folded_map(pic):
    pic.polygon([(8, 22), (34, 12), (62, 22), (88, 12), (88, 74), (62, 84), (34, 74), (8, 84)], pic.slope(*PAPER), LINE)
    pic.polygon([(34, 15), (62, 25), (62, 81), (34, 71)], PAPER[2], 0, alpha=0.55)
    pic.stroke("M19 68 C24 44 42 66 48 52 C52 42 58 44 62 42", WOOD[2], 4.5, stroke_dasharray="4 8")
    pic.stroke("M66 28 L80 42 M80 28 L66 42", RED[1], 7)


def shop(pic):
    pic.box(16, 36, 64, 50, 4, pic.slope("#f2903a", "#ffd667"), LINE)
    pic.box(10, 66, 76, 22, 5, pic.slope(*WOOD), LINE)
    for i in range(4):
        top, foot = 18 + i * 15, 6 + i * 21
        pic.path(
            f"M{top} 10 L{top + 15} 10 L{foot + 21} 38 A10.5 10.5 0 0 1 {foot} 38Z",
            pic.slope(*(PAPER if i % 2 else RED)),
            4.5,
        )


def trophy(pic):
    sign(pic, "M26 22 C4 20 8 50 32 50 M70 22 C92 20 88 50 64 50", 5, BRASS[1])
    pic.box(41, 54, 14, 24, 2, BRASS[1], LINE)
    pic.path("M24 10 L72 10 C74 44 64 60 48 60 C32 60 22 44 24 10Z", pic.ball(*BRASS), LINE)
    pic.box(26, 74, 44, 15, 4, pic.slope(*WOOD), LINE)
    pic.polygon(star(48, 32, 5, 13, 6), CREAM, 0)


def calendar(pic):
    pic.box(10, 16, 76, 72, 10, pic.slope(*PAPER), LINE)
    pic.path("M10 38 L10 26 Q10 16 20 16 L76 16 Q86 16 86 26 L86 38Z", pic.slope(*RED), LINE)
    for x in (26, 62):
        pic.box(x, 6, 9, 20, 4, STONE[0], 4)
    pic.path(rounded(star(48, 64, 5, 21, 10), 3), pic.ball(*BRASS), 4)


def flower(pic):
    pic.stroke("M48 44 L48 70", LEAF[2], 7)
    pic.path("M28 66 L68 66 L62 90 L34 90Z", pic.slope("#ffb48c", "#c8603c"), LINE)
    pic.path(rounded(star(48, 33, 6, 36, 15), 13), pic.ball("#ffe3f0", "#f26fa6", "#a93374"), LINE)
    pic.circle(48, 33, 9, pic.ball(*BRASS), 4)


def gift(pic):
    for d in ("M48 30 C20 34 18 4 34 8 C42 10 46 20 48 30Z", "M48 30 C76 34 78 4 62 8 C54 10 50 20 48 30Z"):
        pic.path(d, pic.slope(*BRASS), 4.5)
    pic.box(16, 44, 64, 44, 5, pic.slope(*RED), LINE)
    pic.box(10, 29, 76, 20, 5, pic.slope(*RED[:2]), LINE)
    pic.box(40, 29, 16, 59, 1, pic.slope(*BRASS), 4)


def friend(pic, x, y, r, colors):
    pic.path(
        f"M{x - r * 1.3:.0f} {y + r * 2.3:.0f} C{x - r * 1.3:.0f} {y} {x + r * 1.3:.0f} {y} {x + r * 1.3:.0f} {y + r * 2.3:.0f}Z",
        pic.ball(*colors),
        LINE,
    )
    pic.circle(x, y, r, pic.ball("#fff3dc", "#ffd9a8", "#d89a6a"), LINE)
    for side in (-1, 1):
        pic.circle(x + side * r * 0.36, y + 1, r * 0.14, INK, 0)


def team(pic):
    friend(pic, 24, 32, 14, BLUE)
    friend(pic, 72, 32, 14, RED)
    friend(pic, 48, 48, 17, LEAF)


def shield(pic):
    pic.path("M48 6 C60 14 72 16 84 16 C86 54 74 78 48 91 C22 78 10 54 12 16 C24 16 36 14 48 6Z", pic.ball(*BLUE), LINE)
    pic.path(rounded(star(48, 46, 5, 25, 12), 4), pic.ball(*BRASS), 4)


def podium(pic):
    for x, top, colors in ((6, 56, ("#ffffff", *STONE[:2])), (62, 66, WOOD), (33, 42, BRASS)):
        pic.box(x, top, 29, 88 - top, 3, pic.slope(*colors), LINE)
    pic.path(rounded(star(48, 21, 5, 19, 9), 3), pic.ball(*BRASS), 4)


def bunting(pic):
    pic.stroke("M48 24 L48 6", INK, 5)
    pic.path("M48 5 L70 11 L48 18Z", RED[1], 4)
    pic.path("M18 52 L78 52 L84 88 L12 88Z", pic.slope(*PAPER), LINE)
    pic.path("M48 58 L60 88 L36 88Z", "#f2903a", 4)
    pic.path("M48 20 Q60 44 90 54 Q48 66 6 54 Q36 44 48 20Z", pic.slope(*PURPLE), LINE)


def wallet(pic):
    with pic.group("rotate(-12 48 48)"):
        pic.box(22, 12, 52, 40, 4, pic.slope(*GAIN), 4.5)
    pic.box(8, 30, 78, 56, 10, pic.slope(*WOOD), LINE)
    pic.box(58, 46, 33, 24, 9, pic.slope(*WOOD[1:]), 4.5)
    pic.circle(72, 58, 5, BRASS[0], 3)


def info(pic):
    pic.circle(48, 48, 40, pic.ball(*BLUE), LINE)
    pic.stroke("M48 46 L48 68", CREAM, 12)
    pic.circle(48, 28, 7, CREAM, 0)


def framed_picture(pic):
    pic.box(6, 14, 84, 70, 8, pic.slope(*BRASS), LINE)
    pic.box(18, 26, 60, 46, 4, pic.slope("#27487c", "#58a0a8"), 4)
    pic.circle(62, 38, 6, CREAM, 0)
    pic.path("M20 70 L20 60 C30 46 40 48 48 58 C56 50 66 50 76 62 L76 70Z", LEAF[1], 0)


def empty_slot(pic):
    """A hollow that waits, quieter than whatever fills it."""
    pic.circle(48, 48, 44, "#4b2c33", 0, alpha=0.55)
    (x1, y1), (x2, y2) = polar(48, 48, 44, -100), polar(48, 48, 44, 100)  # open below, for a word
    pic.stroke(trace("M", x1, y1, "A", 44, 44, 0, 1, 1, x2, y2), "#fff6de", 3, alpha=0.55, stroke_dasharray="9 7")
    pic.stroke("M48 14 V32 M39 23 H57", "#fff6de", 6, alpha=0.7)


def matt_star(pic):
    pic.path(rounded(star(48, 51, 5, 45, 22), 9), pic.ball("#c4875c", "#9c5a34", "#603424"), LINE)


def hand(pic):
    """A glove that points up; the tip of its finger is 0.4 of the width from the left."""
    pic.path(
        "M30 54 L30 12 A8.5 8.5 0 0 1 47 12 L47 36 A7 7 0 0 1 61 39 A6.5 6.5 0 0 1 73 43 A6 6 0 0 1 85 47"
        " L85 60 Q85 72 77 80 L40 80 Q24 70 13 55 A7.5 7.5 0 0 1 24 46Z",
        pic.ball("#ffffff", *PAPER[:2]),
        4,
    )
    pic.stroke("M47 36 L47 48 M61 39 L61 50 M73 43 L73 52", INK, 3)
    pic.box(36, 77, 45, 15, 6, pic.slope(*LEAF), 4)


ICONS = {
    "EmptySlot": empty_slot,
    "Star_None": lambda pic: pic.path(rounded(star(48, 51, 5, 42, 20), 9), PAPER[2], 0),
    "Star_Bronze": matt_star,
    "Star_Silver": shining_star("#f4f8ff", "#a4bce8", "#5068a4"),
    "Star_Gold": gold_star,
    "Star_Moon": shining_star(*PURPLE),
    "BoosterCoins": booster_coins,
    "BoosterTowers": booster_towers,
    "BoosterAutoMerge": booster_auto_merge,
    "TowerMenu": tower_menu,
    "Village": village,
    "Map": folded_map,
    "Shop": shop,
    "Achievements": trophy,
    "DailyBonus": calendar,
    "Decoration": flower,
    "Gallery": framed_picture,
    "Gift": gift,
    "Team": team,
    "League": shield,
    "Leaderboard": podium,
    "Events": bunting,
    "Wallet": wallet,
    "Hint": info,
    "Hand": hand,
}


LARGE = ("BoosterCoins", "BoosterTowers", "BoosterAutoMerge", "Events", "Leaderboard", "Team", "Wallet")


def draw(art):
    save_icons(art / "Hud", ICONS, LARGE)
