"""Towers seen from above: a base for each class, cannons that point up and turn about the middle, cell figures."""

import rare_towers
from cannon_parts import MIDDLE, SIZE, band, hub, tube
from palette import BRASS, CLASSES, INK, LEAF, MOSS, STONE, WARM, WOOD
from svg import Picture, blob, number, polar, ring, rounded, star, trace

# Bases: six outlines, all as wide as a placement.

BASE_SHAPES = {
    "Normal": lambda r: rounded(ring(MIDDLE, 0, 12, r), r * 0.3),
    "Poison": lambda r: blob(MIDDLE, 0, [r, r * 0.9] * 7),
    "Freeze": lambda r: rounded(ring(MIDDLE, 0, 6, r * 1.05, 30), r * 0.12),
    "Splash": lambda r: rounded(ring(MIDDLE, 0, 8, r * 1.03, 22.5), r * 0.16),
    "LongRange": lambda r: rounded(ring(MIDDLE, 0, 4, r * 1.22, 45), r * 0.5),
    "AntiAir": lambda r: blob(MIDDLE, 0, [r * 1.02, r * 0.88] * 5),
}


DECK = ("#94664a", "#6f4838", "#46292f")  # darker than any cannon, so that they stand out


def draw_base(pic, kind):
    _, middle, dark = CLASSES[kind]
    shape = BASE_SHAPES[kind]
    pic.shadow(134, 164, 116, 84)
    with pic.group("translate(0 150) scale(1 0.9)"):
        pic.path(shape(106), pic.slope(STONE[1], STONE[2], "#3b3353"))
    with pic.group("translate(0 128) scale(1 0.9)"):
        pic.path(shape(106), pic.slope(STONE[0], STONE[1], angle=(0.1, 0, 0.8, 1)))
        pic.path(shape(92), pic.slope(middle, dark, angle=(0.1, 0, 0.8, 1)), 4)
        pic.path(shape(78), pic.ball(*DECK, r=0.85), 4)
        for radius in (64, 50, 36):
            pic.path(shape(radius), "none", 3, ink=DECK[2], alpha=0.6)
        pic.path(shape(100), "none", 5, ink=pic.rim())


# The cannons of the common towers


def normal(pic, rank):
    """An acorn that spits acorns."""
    colors = CLASSES["Normal"]
    wide = (44, 52, 60)[rank]
    top = (38, 28, 22)[rank]
    hub(pic, "Normal", (54, 58, 62)[rank], rank)
    if rank:
        for side in (1, -1):
            with pic.group("" if side == 1 else f"translate({SIZE} 0) scale(-1 1)"):
                pic.path(
                    "M92 118 C60 108 46 128 44 158 C66 164 88 160 96 148Z", pic.slope(*LEAF, angle=(0, 0, 1, 1)), 5
                )
                pic.stroke("M56 146 C68 138 80 132 92 130", LEAF[0], 3)
    tube(pic, MIDDLE, top + 12, 128, wide, WOOD, 0.94)
    band(pic, MIDDLE, top, wide + 16, 22, BRASS if rank else colors)
    pic.ellipse(MIDDLE, top + 3, wide * 0.32, 6, "#2b1420", 0)
    if rank:
        band(pic, MIDDLE, top + 36, wide + 10, 14, BRASS)
    pic.path("M82 128 C82 96 174 96 174 128 C174 168 148 186 128 196 C108 186 82 168 82 128Z", pic.ball(*colors))
    pic.path("M76 130 C74 92 182 92 180 130 C164 142 92 142 76 130Z", pic.ball(WOOD[0], WOOD[1], WOOD[2], r=0.9))
    for x in (98, 118, 138, 158):
        pic.stroke(f"M{x - 6} 112 L{x + 6} 126 M{x + 6} 112 L{x - 6} 126", WOOD[2], 3, alpha=0.7)
    pic.stroke("M98 152 C102 164 110 172 118 178", WARM, 6, alpha=0.85)
    if rank == 2:
        pic.polygon(star(MIDDLE, 164, 5, 17, 8), pic.ball("#ffffff", WARM, "#f7c65a"), 4)


def poison(pic, rank):
    """A toadstool on a flask, with a bent snout of glass."""
    colors = CLASSES["Poison"]
    hub(pic, "Poison", 50, rank)
    if rank:
        for x in (66, 190):
            pic.circle(x, 146, 24 + rank * 3, pic.ball(*colors))
            pic.circle(x - 7, 138, 6, "#ffffff", 0, alpha=0.75)
    tube(pic, MIDDLE, 40 - rank * 6, 112, 44, ("#fff4d8", "#e9d5ac", "#a98a68"), 0.62)
    band(pic, MIDDLE, 30 - rank * 6, 38 + rank * 4, 18, BRASS if rank else WOOD)
    pic.ellipse(MIDDLE, 33 - rank * 6, 10, 5, "#173318", 0)
    r = (58, 60, 62)[rank]
    pic.path(blob(MIDDLE, 134, [r * 1.02, r, r * 1.06, r, r * 1.02, r, r * 1.06, r]), pic.ball(*colors))
    pic.crescent(MIDDLE, 134, r - 5, 135, "#123a2e", 0.25, alpha=0.35)
    for x, y, size in ((112, 112, 14), (148, 122, 10), (126, 146, 12), (98, 146, 8), (154, 152, 9), (130, 172, 7)):
        pic.ellipse(x, y, size, size * 0.86, pic.ball("#ffffff", "#f6f4cf", "#cfdc8e"), 3)
    pic.crescent(MIDDLE, 134, r - 8, -45, WARM, 0.1, 42, alpha=0.8)
    if rank == 2:
        for angle in (-150, -90, 90, 150):
            x, y = polar(MIDDLE, 134, r + 4, angle)
            pic.circle(x, y, 8, pic.ball(*BRASS), 4)


def shard(pic, angle, length, width, start=20):
    """One ice crystal with a lit and a shaded face."""
    light, middle, dark = CLASSES["Freeze"]
    tip, shoulder, foot = MIDDLE - start - length, MIDDLE - start - length * 0.68, MIDDLE - start + 14
    with pic.group(f"rotate({angle} {MIDDLE} {MIDDLE})"):
        left, right = MIDDLE - width / 2, MIDDLE + width / 2
        outline = [
            (MIDDLE, tip),
            (right, shoulder),
            (right - width * 0.14, foot),
            (left + width * 0.14, foot),
            (left, shoulder),
        ]
        pic.polygon(outline, pic.slope(middle, dark))
        pic.polygon(
            [(MIDDLE, tip + 6), (MIDDLE + 1, foot - 3), (left + width * 0.14 + 3, foot - 3), (left + 4, shoulder + 1)],
            pic.slope(light, middle),
            0,
        )
        glint = trace("M", left + width * 0.3, shoulder + 6, "L", left + width * 0.32, foot - length * 0.3)
        pic.stroke(glint, "#ffffff", 4, alpha=0.9)


def freeze(pic, rank):
    """A fan of ice."""
    hub(pic, "Freeze", 50, rank)
    if rank == 2:
        for angle in (-125, 125, 180):
            shard(pic, angle, 46, 26, 22)
    if rank:
        for angle in (-84, 84):
            shard(pic, angle, 50 + rank * 4, 28, 20)
    for angle in (-44, 44):
        shard(pic, angle, (56, 66, 72)[rank], 32, 22)
    shard(pic, 0, (78, 88, 94)[rank], (42, 46, 50)[rank], 14)
    _, middle, dark = CLASSES["Freeze"]
    pic.circle(MIDDLE, MIDDLE + 6, 30, pic.ball("#ffffff", middle, dark))
    with pic.group(f"translate({MIDDLE} {MIDDLE + 6})"):
        for angle in (0, 60, 120):
            with pic.group(f"rotate({angle})"):
                pic.stroke("M0 -18 L0 18 M-5 -15 L0 -10 L5 -15 M-5 15 L0 10 L5 15", "#ffffff", 4)


def splash(pic, rank):
    """A pumpkin mortar: the widest mouth of all."""
    light, middle, dark = CLASSES["Splash"]
    r = (66, 70, 74)[rank]
    hub(pic, "Splash", r - 4, rank)
    if rank:
        for angle in (-120, -60, 60, 120) if rank == 1 else (-140, -100, -60, 60, 100, 140):
            x, y = polar(MIDDLE, 132, r + 4, angle)
            with pic.group(f"rotate({angle} {number(x)} {number(y)})"):
                spike = [(x - 13, y + 8), (x, y - 18), (x + 13, y + 8)]
                pic.polygon(spike, pic.barrel(*(BRASS if rank == 2 else STONE)), 5)
    for x, width in ((-44, 24), (44, 24), (-24, 30), (24, 30), (0, 32)):
        pic.ellipse(MIDDLE + x, 134, width, r * (1 - abs(x) / 190), pic.ball(light, middle, dark))
    pic.crescent(MIDDLE - 2, 134, r - 2, -52, WARM, 0.1, 30, alpha=0.75)
    lip = r * 0.78
    pic.ellipse(MIDDLE, 84 - rank * 4, lip, lip * 0.66, pic.ball(*(BRASS if rank == 2 else STONE if rank else WOOD)))
    pic.ellipse(MIDDLE, 84 - rank * 4, lip * 0.72, lip * 0.44, "#2a0f1e", 5)
    pic.ellipse(MIDDLE, 88 - rank * 4, lip * 0.5, lip * 0.27, pic.glow("#ffb24a", 1), 0)
    pic.path("M128 148 C140 150 146 160 142 174 C134 170 124 170 116 176 C112 162 118 152 128 148Z", pic.ball(*LEAF), 5)


def long_range(pic, rank):
    """A great bow of antler."""
    light, middle, dark = CLASSES["LongRange"]
    hub(pic, "LongRange", 44, rank)
    span = (96, 104, 112)[rank]
    left, right = MIDDLE - span, MIDDLE + span
    bow = (
        f"M{left} 138 C{left + 4} 88 {MIDDLE - 44} 62 {MIDDLE} 64 C{MIDDLE + 44} 62 {right - 4} 88 {right} 138 "
        f"C{right - 34} 112 {MIDDLE + 34} 104 {MIDDLE} 104 C{MIDDLE - 34} 104 {left + 34} 112 {left} 138Z"
    )
    pic.stroke(f"M{left + 4} 132 L{MIDDLE} 166 L{right - 4} 132", INK, 7)
    pic.stroke(f"M{left + 4} 132 L{MIDDLE} 166 L{right - 4} 132", "#f6ead0", 3)
    if rank:
        for side in (-1, 1):
            for reach in (0.45, 0.72)[:rank]:
                x = MIDDLE + side * span * reach
                y = 72 + 38 * reach * reach
                antler = [(x - 10, y + 6), (x + side * 12, y - 30), (x + 10, y + 8)]
                pic.polygon(antler, pic.slope(light, middle), 5)
    pic.path(bow, pic.slope(light, middle, dark))
    pic.stroke(f"M{left + 16} 108 C{left + 34} 84 {MIDDLE - 40} 74 {MIDDLE - 20} 73", WARM, 5, alpha=0.8)
    pic.box(MIDDLE - 15, 66, 30, 126, 12, pic.barrel(*(BRASS if rank == 2 else WOOD)))
    top = (18, 12, 8)[rank]
    pic.box(MIDDLE - 5, top + 28, 10, 130, 4, pic.barrel("#fff8e6", "#e8d5b0", "#a98a68"), 4)
    pic.polygon(
        [(MIDDLE, top), (MIDDLE + 18, top + 36), (MIDDLE, top + 28), (MIDDLE - 18, top + 36)],
        pic.slope("#ffffff", light, middle),
    )
    for side in (-1, 1):
        pic.path(
            f"M{MIDDLE + side * 5} 158 L{MIDDLE + side * 20} 172 L{MIDDLE + side * 20} 192 L{MIDDLE + side * 5} 178Z",
            pic.slope(light, middle),
            4,
        )
    pic.circle(MIDDLE, 104, 13 + rank, pic.ball(light, middle, dark), 5)
    pic.circle(MIDDLE - 4, 100, 4, "#ffffff", 0)


def bell(pic, angle, length, mouth):
    """One foxglove flower, open at its end."""
    light, middle, dark = CLASSES["AntiAir"]
    tip = MIDDLE - length
    with pic.group(f"rotate({angle} {MIDDLE} {MIDDLE + 24})"):
        with pic.group(f"translate({MIDDLE} {tip})"):
            flare = number(mouth * 0.7)
            pic.path(
                f"M-10 {132 - tip} C-22 54 -{flare} 30 -{mouth} 6 L{mouth} 6 C{flare} 30 22 54 10 {132 - tip}Z",
                pic.barrel(light, middle, dark),
            )
        pic.path(blob(MIDDLE, tip + 6, [mouth * 1.18, mouth * 1.05] * 5, 0.5), pic.slope(light, middle), 5)
        pic.ellipse(MIDDLE, tip + 7, mouth * 0.68, mouth * 0.28, "#5d1746", 0)
        for x, y in ((-6, 44), (4, 56), (-2, 70)):
            pic.circle(MIDDLE + x, tip + y, 3.5, "#fff0f6", 0, alpha=0.8)


def anti_air(pic, rank):
    """Foxgloves that bark at the sky."""
    hub(pic, "AntiAir", 46, rank)
    for side in (1, -1):
        with pic.group("" if side == 1 else f"translate({SIZE} 0) scale(-1 1)"):
            pic.path("M126 150 C92 134 58 146 40 178 C74 196 108 190 126 166Z", pic.slope(*LEAF, angle=(0, 0, 1, 1)))
            pic.stroke("M56 174 C78 164 98 158 116 158", LEAF[0], 3)
    if rank == 2:
        for angle in (-50, 50):
            bell(pic, angle, 78, 20)
    for angle in (-24, 24):
        bell(pic, angle, (94, 96, 98)[rank], (24, 24, 25)[rank])
    if rank:
        bell(pic, 0, 112, 26)
    pic.circle(MIDDLE, 150, 26, pic.ball(*(BRASS if rank == 2 else MOSS)))
    pic.crescent(MIDDLE, 150, 20, -45, WARM, 0.12, 45, alpha=0.8)


CANNONS = {
    "Normal": normal,
    "Poison": poison,
    "Freeze": freeze,
    "Splash": splash,
    "LongRange": long_range,
    "AntiAir": anti_air,
}


def draw_figure(pic, kind, cannon):
    """The look in a cell of the merge board: a coaster in the class's hue under the first cannon."""
    light, middle, dark = CLASSES[kind]
    pic.shadow(134, 204, 100, 40)
    with pic.group("translate(0 198) scale(1 0.5)"):
        pic.path(BASE_SHAPES[kind](104), pic.slope(dark, "#2c1c3e"))
    with pic.group("translate(0 184) scale(1 0.5)"):
        pic.path(BASE_SHAPES[kind](104), pic.slope(light, middle, dark, angle=(0, 0, 1, 1)))
        pic.path(BASE_SHAPES[kind](84), pic.ball(*DECK), 4)
    is_common = cannon is CANNONS[kind]  # the others are larger as they are
    with pic.group("translate(-18 -16) scale(1.14)" if is_common else "translate(0 -4)"):
        cannon(pic, 0)


def draw_badge(pic, rank):
    """Merge rank 1 to 5 as a medal: chevrons first, then a star."""
    metal = (
        WOOD,
        ("#e9c3a0", "#bd7b4c", "#74422c"),
        ("#ffffff", "#b9c4d8", "#66708e"),
        BRASS,
        ("#f0dcff", "#a876f0", "#5a35a8"),
    )[rank - 1]
    # Without a ribbon it would pass for a coin, since a number stands beside it.
    pic.path("M26 60 L12 87 L27 85 L36 93 L48 66 L60 93 L69 85 L84 87 L70 60Z", pic.slope(*metal), 5)
    pic.circle(48, 40, 36, pic.slope(*metal, angle=(0.1, 0, 0.8, 1)))
    pic.circle(48, 40, 27, metal[2], 0, alpha=0.45)
    with pic.group("translate(4.8 -3.2) scale(0.9)"):
        if rank < 4:
            for i in range(rank):
                y = 45 + (rank - 1) * 8 - i * 16
                pic.stroke(f"M32 {y + 9} L48 {y - 3} L64 {y + 9}", INK, 12)
                pic.stroke(f"M32 {y + 9} L48 {y - 3} L64 {y + 9}", "#fff6dc", 6)
        else:
            pic.polygon(star(48, 48 if rank == 4 else 41, 5, 25, 11), pic.ball("#ffffff", WARM, "#f0b040"), 5)
            if rank == 5:
                for x in (32, 64):
                    pic.polygon(star(x, 69, 5, 12, 5), pic.ball("#ffffff", WARM, "#f0b040"), 4)


def draw(art):
    for kind in CLASSES:
        pic = Picture(SIZE)
        draw_base(pic, kind)
        pic.save(art / f"Towers/{kind}_Base.svg")
    common = {kind: (kind, cannon) for kind, cannon in CANNONS.items()}
    for name, (kind, cannon) in (common | rare_towers.CANNONS).items():
        for rank in range(3):
            pic = Picture(SIZE)
            cannon(pic, rank)
            pic.save(art / f"Towers/{name}_Cannon_{rank + 1}.svg")
        pic = Picture(SIZE)
        draw_figure(pic, kind, cannon)
        pic.save(art / f"Towers/{name}_Figure.svg")
    for rank in range(1, 6):
        pic = Picture(96)
        draw_badge(pic, rank)
        pic.save(art / f"Towers/Rank_{rank}.svg")
