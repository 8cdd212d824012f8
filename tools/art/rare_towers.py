"""The second and third tower of each class: the class's hue and base, a silhouette of their own."""

from cannon_parts import MIDDLE, band, both_sides, hub, metal, tube
from palette import BRASS, CLASSES, INK, IRON, IVORY, LEAF, STONE, WARM, WOOD
from svg import number, polar, ring, rounded, star


def leaves(pic, y, reach):
    for _ in both_sides(pic):
        tip = MIDDLE - reach
        pic.path(
            f"M120 {y} C96 {y - 26} {tip + 10} {y - 14} {tip} {y + 22} C{tip + 30} {y + 42} 104 {y + 34} 120 {y + 14}Z",
            pic.slope(*LEAF, angle=(0, 0, 1, 1)),
            5,
        )
        pic.stroke(f"M{tip + 14} {y + 19} Q90 {y + 6} 110 {y + 7}", LEAF[0], 3)


def studs(pic, cy, r, angles):
    for angle in angles:
        pic.circle(*polar(MIDDLE, cy, r, angle), 9, pic.ball(*BRASS), 4)


def hazel_twins(pic, rank):
    colors = CLASSES["Normal"]
    hub(pic, "Normal", 54, rank)
    if rank:
        leaves(pic, 156, 92 + rank * 6)
    top = 40 - rank * 9
    for x in (92, 164):
        tube(pic, x, top + 10, 130, 34 + rank * 3, WOOD, 0.9)
        band(pic, x, top, 46 + rank * 3, 20, BRASS if rank else colors)
        pic.ellipse(x, top + 3, 12, 5, "#2b1420", 0)
        if rank == 2:
            band(pic, x, top + 34, 46, 13, BRASS)
        pic.path(
            f"M{x - 34} 120 L{x + 34} 120 C{x + 38} 164 {x + 16} 186 {x} 200 C{x - 16} 186 {x - 38} 164 {x - 34} 120Z",
            pic.ball(*colors),
        )
        pic.stroke(f"M{x - 20} 152 Q{x - 16} 168 {x - 6} 178", WARM, 5, alpha=0.85)
    husk = [(48, 100), (208, 100)] + [(208 - i * 16, 132 if i % 2 else 148) for i in range(11)]
    pic.path(rounded(husk, 7), pic.slope(*LEAF))
    band(pic, MIDDLE, 92, 172, 22, metal(rank))


def hornet_hive(pic, rank):
    colors = CLASSES["Normal"]
    for _ in both_sides(pic):
        for angle, length in ((-62, 46), (-104, 38))[: 1 + (rank > 0)]:
            with pic.group(f"rotate({angle} 100 128)"):
                pic.ellipse(100, 80 - rank * 3, 23, length, pic.ball("#ffffff", "#e4f4f6", "#9cc4d4"), 5)
                pic.stroke("M100 110 L100 52", "#9cc4d4", 3)
    pic.polygon([(MIDDLE, 16 - rank * 5), (146, 68), (110, 68)], pic.barrel(*(BRASS if rank == 2 else IRON)))
    for y, half, is_dark in ((178, 42, 0), (154, 60, 1), (128, 66, 0), (102, 56, 1), (78, 42, 0), (58, 26, 1)):
        pic.box(
            MIDDLE - half,
            y - 4,
            2 * half,
            34,
            17,
            pic.barrel(*(("#9a6a50", "#5a3844", "#35202c") if is_dark else colors)),
        )
    pic.path(rounded(ring(MIDDLE, 142, 6, 22 + rank * 2), 4), pic.ball(*(BRASS if rank else WOOD)), 5)
    pic.circle(MIDDLE, 142, 11, "#2b1420", 0)
    if rank == 2:
        studs(pic, 140, 68, (-125, 125, 180))


def nettle_kettle(pic, rank):
    colors = CLASSES["Poison"]
    for color, line in ((INK, 24), (metal(rank)[1], 12)):
        pic.stroke("M84 168 C70 232 186 232 172 168", color, line)
    for _ in both_sides(pic):
        for angle in (-62, -100, -30)[: rank + 1]:
            with pic.group(f"rotate({angle} 128 136)"):
                saw = [
                    (128, 24),
                    (138, 42),
                    (145, 40),
                    (146, 56),
                    (153, 56),
                    (144, 86),
                    (112, 86),
                    (103, 56),
                    (110, 56),
                    (111, 40),
                    (118, 42),
                ]
                pic.polygon(saw, pic.slope(*LEAF), 5)
                pic.stroke("M128 40 L128 80", LEAF[2], 3)
    tube(pic, MIDDLE, 28 - rank * 5, 100, 42, ("#ffcfa0", "#cf7f48", "#7c4032"), 0.55)
    band(pic, MIDDLE, 20 - rank * 5, 38, 16, colors)
    pic.circle(MIDDLE, 136, 60, pic.ball("#ffcfa0", "#cf7f48", "#7c4032"))
    pic.circle(MIDDLE, 136, 45, pic.ball(*colors), 5)
    pic.crescent(MIDDLE, 136, 38, -45, "#ffffff", 0.1, 42, alpha=0.7)
    pic.circle(MIDDLE, 136, 15, pic.ball(*metal(rank)), 5)


def snapjaw(pic, rank):
    colors = CLASSES["Poison"]
    leaves(pic, 166, 84 + rank * 10)
    pic.box(114, 130, 28, 76, 14, pic.barrel(*LEAF))
    pic.path("M128 150 L74 48 Q128 70 182 48Z", pic.slope("#ff8f9a", "#8a2450"), 5)
    pic.ellipse(MIDDLE, 92, 13, 26, pic.ball(*colors), 4)
    for _ in both_sides(pic):
        with pic.group(f"rotate({-rank * 3} 128 160)"):
            for x, y in ((90, 42), (98, 66), (106, 90), (113, 114)):
                pic.polygon(
                    [(x - 6, y - 6), (x + 24 + rank * 2, y - 4), (x + 2, y + 16)],
                    pic.slope(*(BRASS if rank == 2 else IVORY)),
                    4,
                )
            pic.path("M128 166 C56 176 24 92 82 18 C92 70 112 112 128 142Z", pic.ball(*colors))
            for x, y, r in ((72, 84, 9), (84, 124, 11), (66, 110, 5))[: rank + 2]:
                pic.circle(x, y, r, "#f6f4cf", 3)
    pic.circle(MIDDLE, 162, 19, pic.ball(*metal(rank)), 5)


def flurry_globe(pic, rank):
    light, middle, dark = CLASSES["Freeze"]
    tube(pic, MIDDLE, 30 - rank * 6, 90, 26, (light, middle, dark), 2.2)
    band(pic, MIDDLE, 22 - rank * 6, 68, 16, metal(rank))
    pic.path(rounded(star(MIDDLE, 140, 8 + rank * 2, 78 + rank * 4, 66), 6), pic.slope(*metal(rank)))
    pic.circle(MIDDLE, 140, 61, pic.ball(light, middle, dark))
    pic.path("M76 164 Q104 148 128 162 Q156 150 180 164 C162 208 94 208 76 164Z", pic.slope("#ffffff", light), 0)
    pic.polygon(
        [(128, 100), (146, 132), (138, 132), (154, 164), (102, 164), (118, 132), (110, 132)],
        pic.slope("#4fb0a0", "#24606e"),
        4,
    )
    for x, y in ((96, 134), (158, 116), (166, 142), (110, 106), (144, 96)):
        pic.circle(x, y, 4.5, "#ffffff", 0)
    pic.crescent(MIDDLE, 140, 53, -50, "#ffffff", 0.1, 36, alpha=0.9)


def winter_owl(pic, rank):
    light, middle, dark = CLASSES["Freeze"]
    for _ in both_sides(pic):
        for i in range(3 + rank):
            with pic.group(f"rotate({-142 + i * 23} 104 132)"):
                pic.path(
                    f"M104 132 C80 100 84 64 104 {52 - i * 5} C124 64 128 100 104 132Z",
                    pic.slope(light, middle, dark),
                    5,
                )
    pic.ellipse(MIDDLE, 150, 46, 56, pic.ball("#ffffff", light, middle))
    pic.stroke("M104 156 L112 164 L120 156 M136 156 L144 164 L152 156 M120 176 L128 184 L136 176", middle, 5)
    if rank:
        pic.polygon(
            [(104, 62), (102, 30), (116, 42), (128, 14), (140, 42), (154, 30), (152, 62)],
            pic.slope(*(BRASS if rank == 2 else (light, middle))),
            5,
        )
    pic.path(
        "M76 44 L104 58 Q128 50 152 58 L180 44 C192 110 164 134 128 134 C92 134 64 110 76 44Z",
        pic.ball("#ffffff", light, middle),
    )
    for x in (106, 150):
        pic.circle(x, 92, 18, pic.ball(*BRASS), 5)
        pic.circle(x, 91, 8, INK, 0)
        pic.circle(x - 3, 88, 3, "#ffffff", 0)
    pic.polygon([(119, 104), (137, 104), (128, 122)], dark, 4)


def pepper_rack(pic, rank):
    colors = CLASSES["Splash"]
    hub(pic, "Splash", 56, rank)
    row = ((-80, 64, -10), (80, 64, 10)) * (rank == 2) + (
        (-45, 44 - rank * 8, -4),
        (45, 44 - rank * 8, 4),
        (0, 24 - rank * 6, 0),
    )
    for dx, top, lean in row:
        with pic.group(f"translate({MIDDLE + dx} 176) rotate({lean})"):
            tip = top - 176
            pic.stroke("M0 0 Q0 22 9 28", INK, 16)
            pic.stroke("M0 0 Q0 22 9 28", LEAF[1], 7)
            pic.path(f"M-22 0 C-30 -50 -18 {tip + 34} 4 {tip} C14 {tip + 40} 30 -50 22 0Z", pic.barrel(*colors))
            pic.stroke(f"M-11 -58 Q-10 {tip + 54} -4 {tip + 36}", WARM, 4, alpha=0.8)
            pic.path("M-24 -10 L-10 -4 L0 -14 L10 -4 L24 -10 C22 16 -22 16 -24 -10Z", pic.ball(*LEAF), 5)
    band(pic, MIDDLE, 128, 204 if rank == 2 else 152, 22, metal(rank))


def ember_cauldron(pic, rank):
    light, middle, dark = CLASSES["Splash"]
    for _ in both_sides(pic):
        pic.circle(46, 140, 20, "none", 18)
        pic.circle(46, 140, 20, "none", 8, ink=metal(rank)[1])
        pic.box(72, 184, 26, 34, 10, pic.barrel(*metal(rank)), 5)
    pic.ellipse(MIDDLE, 146, 76, 62, pic.ball(*IRON))
    pic.ellipse(MIDDLE, 118, 72, 40, pic.ball(*metal(rank)))
    pic.ellipse(MIDDLE, 118, 56, 28, pic.ball("#fff0a8", middle, dark), 5)
    with pic.group(f"translate(128 130) scale({1 + rank * 0.09:.2f})"):
        flame = "M0 0 C-52 0 -58 -40 -40 -72 C-36 -58 -28 -54 -24 -52 C-28 -78 -12 -92 2 -106 C6 -84 26 -74 26 -54 C34 -58 38 -66 40 -74 C58 -40 52 0 0 0Z"
        pic.path(flame, pic.slope(middle, "#ff9a3c"), 5)
        pic.stamp(flame, pic.slope("#ffd25c", "#fffbe0"), 0, -5, 0.55)
    pic.polygon(star(MIDDLE, 181, 4 + rank, 17, 8), pic.ball(light, middle, dark), 4)


def thistle_lance(pic, rank):
    colors = CLASSES["LongRange"]
    hub(pic, "LongRange", 44, rank)
    for _ in both_sides(pic):
        for angle in (-112, -146, -80)[: rank + 1]:
            with pic.group(f"rotate({angle} 128 146)"):
                spines = [
                    (128, 50),
                    (136, 72),
                    (152, 68),
                    (142, 92),
                    (156, 94),
                    (134, 130),
                    (122, 130),
                    (100, 94),
                    (114, 92),
                    (104, 68),
                    (120, 72),
                ]
                pic.polygon(spines, pic.slope(*LEAF), 5)
    pic.polygon([(MIDDLE, 6), (146, 116), (110, 116)], pic.barrel(*(BRASS if rank == 2 else IVORY)))
    pic.stroke("M122 54 L134 46 M118 80 L138 68", colors[1], 6)
    tuft = [polar(MIDDLE, 164, (92 + rank * 4) if i % 2 == 0 else 66, -54 + i * 9) for i in range(13)]
    pic.polygon(tuft + [(MIDDLE, 176)], pic.slope(*colors))
    pic.circle(MIDDLE, 168, 36, pic.ball(*colors))
    pic.stroke("M104 154 L140 194 M122 138 L158 176 M152 154 L116 194 M134 138 L98 176", colors[2], 3.5, alpha=0.8)


def moon_glass(pic, rank):
    colors = CLASSES["LongRange"]
    hub(pic, "LongRange", 44, rank)
    pic.path(
        "M50 62 C-8 150 62 218 128 218 C194 218 264 150 206 62 C214 130 176 166 128 166 C80 166 42 130 50 62Z",
        pic.ball("#ffffff", "#fff0b4", "#d8a24c"),
    )
    for x, y, r in ((58, 158, 8), (188, 174, 9), (92, 188, 6)):
        pic.circle(x, y, r, "#d8a24c", 0, alpha=0.6)
    for top, bottom, width in ((140, 196, 28), (88, 150, 42), (34 - rank * 6, 100, 56)):
        tube(pic, MIDDLE, top, bottom, width, colors, 1.12)
        band(pic, MIDDLE, bottom - 8, width + 10, 14, BRASS if rank else STONE)
    pic.ellipse(MIDDLE, 34 - rank * 6, 39, 17, pic.ball(*(BRASS if rank else STONE)))
    pic.ellipse(MIDDLE, 33 - rank * 6, 27, 9, pic.ball("#ffffff", "#e6fbff", colors[0]), 3)
    for x, y in ((76, 92), (180, 92), (50, 40), (206, 40))[: rank * 2]:
        pic.polygon(star(x, y, 4, 19, 7), pic.ball("#ffffff", *colors[:2]), 4)


def petal_pinwheel(pic, rank):
    light, middle, dark = CLASSES["AntiAir"]
    pic.polygon([(MIDDLE, 8), (144, 44), (112, 44)], pic.barrel(*metal(rank)), 5)
    pic.box(120, 40, 16, 176, 7, pic.barrel(*metal(rank)), 5)
    count = 4 + rank
    for i in range(count):
        with pic.group(f"rotate({number(45 + i * 360 / count)} 128 130)"):
            pic.path("M128 130 L128 34 C176 52 180 104 128 130Z", pic.slope(light, middle, dark, angle=(0, 0, 1, 1)))
            pic.path("M128 130 L128 76 C104 84 100 116 128 130Z", pic.slope("#ffffff", light), 5)
    pic.circle(MIDDLE, 130, 18, pic.ball(*BRASS), 5)


def orchid_organ(pic, rank):
    light, middle, dark = CLASSES["AntiAir"]
    for step in range(2 + (rank > 0), -1, -1):
        for side in (-1, 1)[: 1 + (step > 0)]:
            x, top = MIDDLE + side * step * 29, 20 - rank * 4 + step * 24
            pic.box(x - 15, top, 30, 160 - top, 6, pic.barrel(light, middle, dark), 5)
            pic.ellipse(x, top + 2, 16, 8, pic.ball(*(BRASS if rank == 2 else IVORY)), 4)
            pic.ellipse(x, top + 2, 8, 3, "#5d1746", 0)
            pic.polygon([(x, top + 30), (x + 7, top + 44), (x - 7, top + 44)], "#5d1746", 0)
    band(pic, MIDDLE, 146, 216 if rank else 162, 28, metal(rank))
    for angle in (0, 72, 144, 216, 288):
        with pic.group(f"rotate({angle} 128 166)"):
            pic.ellipse(MIDDLE, 141, 18, 25, pic.ball("#ffffff", light, middle), 5)
    pic.circle(MIDDLE, 166, 13, pic.ball(*BRASS), 4)


CANNONS = {
    "HazelTwins": ("Normal", hazel_twins),
    "HornetHive": ("Normal", hornet_hive),
    "NettleKettle": ("Poison", nettle_kettle),
    "Snapjaw": ("Poison", snapjaw),
    "FlurryGlobe": ("Freeze", flurry_globe),
    "WinterOwl": ("Freeze", winter_owl),
    "PepperRack": ("Splash", pepper_rack),
    "EmberCauldron": ("Splash", ember_cauldron),
    "ThistleLance": ("LongRange", thistle_lance),
    "MoonGlass": ("LongRange", moon_glass),
    "PetalPinwheel": ("AntiAir", petal_pinwheel),
    "OrchidOrgan": ("AntiAir", orchid_organ),
}
