"""Icons of the interface, all 96 wide: things glow like things, signs are cream with an ink edge."""

from palette import BRASS, INK, LEAF, PAPER, WARM, WOOD
from svg import Picture, polar, rounded, star

LINE = 5
CREAM = "#fff6de"
RED = ("#ffb0a0", "#ee5a50", "#a32a3f")
PURPLE = ("#f3dcff", "#b07bf2", "#5f38b0")


def coin(pic):
    pic.circle(50, 52, 40, BRASS[2], LINE)
    pic.circle(46, 47, 40, pic.ball(*BRASS), LINE)
    pic.circle(46, 47, 29, "none", 4, ink=BRASS[2], alpha=0.8)
    pic.path(
        "M46 27 C58 33 63 43 60 55 C57 63 51 67 46 68 C41 67 35 63 32 55 C29 43 34 33 46 27Z",
        pic.slope("#fff6cc", BRASS[1]),
        4,
        ink=BRASS[2],
    )
    pic.stroke("M46 34 L46 74 M46 50 L54 43 M46 58 L38 51", BRASS[2], 3.5)
    pic.stroke("M14 40 C18 26 27 18 38 15", "#ffffff", 5, alpha=0.85)


def gem(pic):
    pic.polygon([(48, 90), (8, 40), (24, 12), (72, 12), (88, 40)], pic.slope(*PURPLE), LINE)
    pic.polygon([(32, 40), (48, 14), (64, 40)], "#ffffff", 0, alpha=0.55)
    pic.polygon([(12, 40), (32, 40), (46, 84)], "#ffffff", 0, alpha=0.28)
    pic.polygon([(64, 40), (84, 40), (50, 84)], PURPLE[2], 0, alpha=0.45)
    pic.stroke("M10 40 L86 40 M32 40 L48 88 L64 40 L48 14 L32 40", INK, 3, alpha=0.55)
    pic.polygon(star(28, 25, 4, 13, 3.5), "#ffffff", 0)


def shining_star(*colors):
    def draw_star(pic):
        pic.path(rounded(star(48, 51, 5, 45, 22), 9), pic.ball(*colors), LINE)
        pic.stroke("M35 34 L46 22 M28 43 L30 42", "#ffffff", 5, alpha=0.9)

    return draw_star


gold_star = shining_star("#fffbe0", "#ffd255", "#ee8a2c")


def scroll(pic):
    pic.path("M20 18 L74 18 L74 74 L20 74Z", pic.slope(*PAPER), LINE)
    for y, end in ((34, 62), (46, 62), (58, 50)):
        pic.stroke(f"M32 {y} L{end} {y}", "#b98a5a", 5)
    for y in (8, 68):
        pic.box(10, y, 76, 18, 9, pic.slope(PAPER[0], PAPER[2], "#b98a5a"), LINE)
        for x in (10, 78):
            pic.circle(x + 4, y + 9, 8, pic.ball(*WOOD), 4)


def large_scroll(pic):
    """A deed with its seal, for the moment that pays it."""
    line = 2.4
    pic.path("M21 16 Q18 48 21 80 L75 80 Q78 48 75 16Z", pic.slope(*PAPER), line)
    pic.path("M21 16 L75 16 L75.5 24 L20.5 24Z", PAPER[2], 0, alpha=0.6)
    pic.stroke("M30 31 q3 -3.5 6 0 t6 0 t6 0 t6 0 t6 0 t6 0", "#b98a5a", 2)
    for y, end in ((38.5, 66), (45, 62), (51.5, 48), (58, 48), (64.5, 42)):
        pic.stroke(f"M30 {y} L{end} {y}", "#b98a5a", 1.8)
    pic.circle(61, 58, 9.5, pic.ball(*RED), line)
    pic.stroke("M61 51.5 C65.5 55 66 60 61 64 C56 60 56.5 55 61 51.5Z M61 56 L61 66", RED[2], 1.6)
    for y in (7, 71):
        pic.box(14, y, 68, 18, 6, pic.slope(PAPER[0], PAPER[2], "#b98a5a"), line)
        pic.stroke(f"M26 {y + 4.6} L56 {y + 4.6}", "#ffffff", 1.8, alpha=0.8)
        for band, knob in ((15, 7.5), (81, 88.5)):
            pic.circle(knob, y + 9, 5.5, pic.ball(*WOOD), line)
            pic.box(band - 4, y - 1.5, 8, 21, 3, pic.slope(*BRASS), line)


def hammer(pic):
    with pic.group("rotate(38 48 48)"):
        pic.box(41, 30, 14, 62, 6, pic.slope(*WOOD, angle=(0, 0, 1, 0)), LINE)
        pic.path(
            "M16 14 L66 10 Q82 12 86 30 Q76 28 68 36 L16 36 Q12 25 16 14Z",
            pic.slope("#ffffff", "#b9c4d8", "#66708e"),
            LINE,
        )
        pic.box(38, 9, 20, 29, 4, pic.slope(*BRASS), 4)
        pic.stroke("M21 19 L32 18", "#ffffff", 4)


def cards(pic):
    for angle, colors in ((-18, ("#a9e4f5", "#4fa8d8", "#2b6aa8")), (14, RED)):
        with pic.group(f"rotate({angle} 48 84)"):
            pic.box(22, 12, 50, 70, 9, CREAM, LINE)
            pic.box(29, 19, 36, 56, 5, pic.slope(*colors), 0)
            if angle > 0:
                pic.polygon(star(47, 47, 5, 16, 7), pic.ball("#ffffff", WARM, "#f0b040"), 3)


def settings(pic):
    teeth = [polar(48, 48, 42 if i % 4 < 2 else 31, i * 11.25 - 5.6) for i in range(32)]
    pic.path(rounded(teeth, 3), pic.ball("#ffffff", CREAM, "#d6bd95"), LINE)
    pic.circle(48, 48, 14, "#6b3a2b", LINE)


def speaker(pic):
    pic.path("M12 36 L28 36 L50 16 L50 80 L28 60 L12 60Z", pic.slope("#ffffff", CREAM, "#e3c99b"), LINE)


def sound(pic):
    speaker(pic)
    for d in ("M60 36 C67 43 67 53 60 60", "M70 25 C83 38 83 58 70 71"):
        pic.stroke(d, INK, 15)
    for d in ("M60 36 C67 43 67 53 60 60", "M70 25 C83 38 83 58 70 71"):
        pic.stroke(d, CREAM, 7)


def sign(pic, d, width=15, color=CREAM):
    pic.stroke(d, INK, width + 10)
    pic.stroke(d, color, width)


def music(pic):
    sign(pic, "M36 70 L36 24 L74 15 L74 62", 9)
    for x, y in ((27, 72), (65, 64)):
        pic.ellipse(x, y, 14, 11, CREAM, LINE)
    pic.stroke("M36 62 L36 24 L74 15 L74 54 M36 36 L74 27", CREAM, 9)


def haptics(pic):
    pic.box(31, 14, 34, 68, 8, pic.slope("#ffffff", CREAM, "#e3c99b"), LINE)
    pic.stroke("M43 71 L53 71", INK, 5)
    for d in ("M19 34 L12 41 L19 48 L12 55 L19 62", "M77 34 L84 41 L77 48 L84 55 L77 62"):
        sign(pic, d, 7)


def close(pic):
    sign(pic, "M26 26 L70 70 M70 26 L26 70")


def check(pic):
    sign(pic, "M20 50 L40 70 L76 28", 16, "#c9f07a")


def lock(pic):
    pic.stroke("M28 48 L28 34 C28 8 68 8 68 34 L68 48", INK, 20)
    pic.stroke("M28 48 L28 34 C28 8 68 8 68 34 L68 48", "#c8cfdf", 10)
    pic.box(15, 42, 66, 46, 12, pic.slope(*BRASS), LINE)
    pic.path("M48 54 C58 54 59 66 52 68 L54 78 L42 78 L44 68 C37 66 38 54 48 54Z", INK, 0)
    pic.stroke("M23 52 L23 62", "#ffffff", 4, alpha=0.8)


def play(pic):
    pic.path(rounded([(24, 10), (86, 48), (24, 86)], 12), pic.slope("#ffffff", CREAM, "#ecd5a8"), LINE)


def speed(pic):
    for x in (8, 46):
        pic.path(rounded([(x, 18), (x + 44, 48), (x, 78)], 9), pic.slope("#fff3b8", "#ffcf4e", "#ef8f2e"), LINE)


def heart(pic):
    pic.path("M48 86 C14 62 6 46 8 32 C11 12 36 8 48 28 C60 8 85 12 88 32 C90 46 82 62 48 86Z", pic.ball(*RED), LINE)
    pic.stroke("M20 38 C20 28 26 23 33 23", "#ffffff", 6, alpha=0.9)


def wave(pic):
    pic.ellipse(34, 86, 20, 6, "#120c22", 0, alpha=0.35)
    pic.box(20, 8, 10, 80, 5, pic.slope(*WOOD, angle=(0, 0, 1, 0)), LINE)
    pic.path("M30 14 C46 4 60 26 86 14 L78 36 L88 56 C62 68 46 46 30 56Z", pic.slope(*RED), LINE)
    pic.ellipse(54, 35, 12, 11, CREAM, 0)
    for x in (50, 58):
        pic.circle(x, 34, 3, INK, 0)
    pic.circle(25, 9, 7, pic.ball(*BRASS), 4)


def chest(pic):
    pic.path("M10 46 C10 20 24 14 48 14 C72 14 86 20 86 46Z", pic.slope(*WOOD), LINE)
    pic.box(8, 44, 80, 40, 6, pic.slope("#c0824e", "#7d4632"), LINE)
    for x in (20, 66):
        pic.path(f"M{x} 84 L{x} 28 Q{x + 5} 18 {x + 10} 22 L{x + 10} 84Z", pic.slope(*BRASS), 4)
    pic.box(8, 40, 80, 11, 4, pic.slope(*BRASS), 4)
    pic.box(38, 38, 20, 24, 6, pic.ball(*BRASS), LINE)
    pic.circle(48, 49, 4, INK, 0)


def leaf(*colors):
    def draw_leaf(pic):
        pic.path("M8 48 C22 14 62 10 88 48 C62 86 22 82 8 48Z", pic.ball(*colors), LINE)
        pic.stroke("M2 48 L70 48 M34 48 L46 34 M34 48 L46 62 M52 48 L62 38 M52 48 L62 58", INK, 4, alpha=0.6)

    return draw_leaf


ICONS = {
    "Coin": coin,
    "Gem": gem,
    "Star": gold_star,
    "Scroll": scroll,
    "Scroll_Large": large_scroll,
    "Hammer": hammer,
    "Cards": cards,
    "Settings": settings,
    "Sound": sound,
    "Music": music,
    "Haptics": haptics,
    "Close": close,
    "Check": check,
    "Lock": lock,
    "Play": play,
    "Speed": speed,
    "Heart": heart,
    "Wave": wave,
    "Chest": chest,
    "Leaf_0": leaf("#ffe79a", "#f6ae34", "#b9611d"),
    "Leaf_1": leaf("#ffc09a", "#ef6c38", "#a3322f"),
    "Leaf_2": leaf(*LEAF),
}


def save_icons(folder, pictures, large):
    """Those in `large` are also shown three times as large, and get a finer outline for it."""
    for name, picture in pictures.items():
        for suffix, outline in (("", 1), ("_Large", 0.45)) if name in large else (("", 1),):
            pic = Picture(96, outline=outline)
            picture(pic)
            pic.save(folder / f"{name}{suffix}.svg")


def draw(art):
    save_icons(art / "Icons", ICONS, large=("Coin", "Gem", "Hammer", "Heart", "Star", "Wave"))
