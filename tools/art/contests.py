"""Leagues and events: badges, frames and chests by the names that the service sends, and each event's picture."""

from math import sin
from random import Random

import hud_icons
import icons
import items
from palette import BRASS, CLASSES, INK, LEAF, PAPER, WARM, WOOD
from svg import Picture, polar, rounded, star, trace

BRONZE = ("#ffd0a0", "#cf8248", "#7c4228")
SILVER = ("#ffffff", "#c4cee0", "#78829e")
TEAL = ("#a8f0dc", "#48ac9c", "#22606c")
NUT = ("#f6c070", "#c87c38", "#80401e")

# --- Signs, each about 100 across around the origin


def sprout(pic):
    pic.stroke("M0 46 C-2 26 0 12 2 0", INK, 17)
    pic.stroke("M0 46 C-2 26 0 12 2 0", LEAF[0], 7)
    pic.path("M0 10 C-30 16 -48 -4 -48 -28 C-20 -32 0 -16 0 10Z", pic.slope("#fbffd8", LEAF[0]), 5)
    pic.path("M2 0 C0 -30 20 -48 48 -46 C50 -18 32 2 2 0Z", pic.slope("#fbffd8", LEAF[0]), 5)


def acorn(pic):
    pic.stroke("M0 -34 C0 -42 4 -46 10 -48", INK, 10)
    pic.path("M-29 -8 C-32 22 -16 38 0 47 C16 38 32 22 29 -8Z", pic.ball(*NUT), 5)
    pic.stroke("M-17 8 C-16 16 -13 22 -9 27", WARM, 5, alpha=0.8)
    pic.path("M-38 -6 C-38 -44 38 -44 38 -6 C20 3 -20 3 -38 -6Z", pic.ball(*WOOD), 5)
    pic.stroke("M-22 -16 L-14 -9 L-7 -17 L0 -9 L7 -17 L14 -9 L22 -16", WOOD[2], 3)


def toadstool(pic):
    pic.path("M-17 46 C-19 28 -13 16 -12 0 L12 0 C13 16 19 28 17 46Z", pic.barrel(*PAPER), 5)
    pic.path("M-48 4 C-46 -28 -22 -44 0 -44 C22 -44 46 -28 48 4 C26 16 -26 16 -48 4Z", pic.ball(*icons.RED), 5)
    for x, y, r in ((-23, -12, 8), (4, -27, 6), (24, -7, 7)):
        pic.circle(x, y, r, icons.CREAM, 0)


def moon(pic):
    pic.path("M12 -45 A46 46 0 1 0 44 16 A36 36 0 0 1 12 -45Z", pic.slope("#ffffff", "#ffe9a0"), 5)
    pic.path(rounded(star(27, -16, 4, 19, 7), 2), "#ffffff", 4)


def lantern(pic, colors=CLASSES["Normal"]):
    pic.stroke("M0 34 L0 47", INK, 9)
    pic.box(-16, -46, 32, 14, 4, WOOD[2], 5)
    pic.box(-14, 26, 28, 12, 4, WOOD[2], 5)
    pic.ellipse(0, -3, 41, 34, pic.ball("#fffbe0", *colors[:2], cx=0.5, cy=0.5, r=0.6), 5)
    pic.stroke("M-10 -34 C-28 -18 -28 12 -10 28 M10 -34 C28 -18 28 12 10 28", colors[2], 3, alpha=0.7)


def sun(pic):
    pic.path(rounded(star(0, 3, 5, 54, 27), 5), pic.ball("#ffffff", "#fff0b4", "#f3a73a"), 5)


def firefly(pic):
    pic.circle(0, 20, 30, pic.glow("#f4ff9a", 1), 0)
    for side in (-1, 1):
        with pic.group(f"scale({side} 1)"):
            pic.stroke("M5 -32 C8 -42 14 -45 21 -44", INK, 4)
            pic.path("M6 -14 C26 -26 48 -14 44 6 C30 14 14 4 6 -14Z", pic.slope("#ffffff", "#a4dcf0"), 4)
    pic.ellipse(0, 19, 20, 26, pic.ball("#ffffff", "#f4f070", "#c8c830", cx=0.5, cy=0.55), 5)
    pic.ellipse(0, -7, 16, 13, "#6b4a80", 5)
    pic.circle(0, -24, 14, pic.ball(*CLASSES["Splash"]), 5)
    for x in (-5, 5):
        pic.circle(x, -25, 2.5, INK, 0)


def put(pic, sign, x, y, size, turn=0):
    with pic.group(f"translate({x:.0f} {y:.0f}) rotate({turn:.0f}) scale({size / 100:.2f})"):
        sign(pic)


# --- Leagues

TIERS = {  # from the lowest: rim, field, sign
    "Beginner1": (WOOD, LEAF, sprout),
    "Beginner2": (BRONZE, TEAL, acorn),
    "Rookie1": (SILVER, hud_icons.BLUE, toadstool),
    "Pro1": (SILVER, icons.PURPLE, moon),
    "Genius": (BRASS, CLASSES["Splash"], lantern),
    "Champion": (BRASS, ("#ff8f9c", "#c0304c", "#601838"), sun),
}
METALS = {  # by place: boards, fittings, the stone in the lock
    "Gold": (("#8f8cf0", "#524cb4", "#2c2468"), BRASS, icons.RED),
    "Silver": (TEAL, SILVER, CLASSES["Freeze"]),
    "Bronze": (WOOD, BRONZE, CLASSES["Poison"]),
}
SHIELD = "M0 -88 C24 -74 52 -70 74 -70 C80 10 62 64 0 98 C-62 64 -80 10 -74 -70 C-52 -70 -24 -74 0 -88Z"


def laurel(pic, leaves, colors, radius):
    for side in (-1, 1):
        for leaf in range(leaves, 0, -1):
            angle = side * (166 - 21 * leaf)
            x, y = polar(0, 0, radius, angle)
            with pic.group(f"translate({x:.0f} {y:.0f}) rotate({angle - side * 52})"):
                pic.path("M0 8 C-20 -6 -14 -32 0 -44 C14 -32 20 -6 0 8Z", pic.slope(*colors), 5)


def badge(pic, step, rim, field, sign):
    with pic.group("translate(128 140)"):
        laurel(pic, step, LEAF if step < 3 else rim, 80)
        if step == len(TIERS) - 1:
            crown = [(-40, -62), (-52, -120), (-22, -100), (0, -134), (22, -100), (52, -120), (40, -62)]
            pic.path(rounded(crown, 4), pic.slope(*BRASS))
        pic.path(SHIELD, pic.slope(*rim, angle=(0.2, 0, 0.8, 1)), 7)
        pic.path(SHIELD, pic.ball(*field), 6, transform="scale(0.8)")
        pic.stroke("M-66 -20 L-66 -62 C-44 -63 -22 -68 -4 -77", "#ffffff", 4, alpha=0.6)
        put(pic, sign, 0, -2, 84)


def frame(pic, step, rim, field):
    with pic.group("translate(128 128) scale(0.94)"):
        laurel(pic, step + 1, LEAF if step < 3 else rim, 92)
        pic.circle(0, 0, 80, field[1], 0, alpha=0.12)
        for color, line in ((INK, 28), (rim[2], 17), (rim[1], 11)):
            pic.circle(0, 0, 88, "none", line, ink=color)
        pic.stroke("M-85 -23 A88 88 0 0 1 -15 -87", rim[0], 6)
        for index in range(step + 1):
            x, y = polar(0, 0, 92, 180 + 23 * (index - step / 2))
            pic.path(rounded(star(x, y, 5, 24, 12), 2), pic.ball(*field), 5)


def medal(pic, metal):
    pic.path(rounded(star(48, 48, 12, 46, 39), 4), pic.ball(*metal), 4)
    pic.circle(48, 48, 32, metal[0], 3, ink=metal[2])


def arrow(pic, colors, turn):
    with pic.group(f"rotate({turn} 48 48)"):
        pic.path(rounded([(48, 14), (90, 58), (72, 78), (48, 52), (24, 78), (6, 58)], 6), pic.slope(*colors), 6)


def boost(pic):
    with pic.group("translate(-4 0) scale(0.92)"):
        hud_icons.shield(pic)
    hud_icons.arrow_up(pic, 48, 46, 46)


def crossed_flags(pic):
    for side, colors in ((1, icons.RED), (-1, hud_icons.BLUE)):
        with pic.group(f"translate(48 64) scale({side * 0.86} 0.86) rotate(26)"):
            pic.path("M2 -58 L34 -42 L2 -24Z", pic.slope(*colors), 4)
            pic.box(-4, -62, 8, 88, 4, pic.barrel(*WOOD), 4)


def draw_leagues(art, folder):
    def save(size, file, paint, *arguments):
        pic = Picture(size)
        paint(pic, *arguments)
        pic.save(file)

    for step, (name, (rim, field, sign)) in enumerate(TIERS.items()):
        save(256, folder / f"Badges/{name}.svg", badge, step, rim, field, sign)
        save(256, folder / f"ProfileFrames/{name}.svg", frame, step, rim, field)
    for place, (name, materials) in enumerate(METALS.items(), 1):
        save(320, folder / f"Chests/{name}.svg", items.draw_chest, *materials, False)
        save(320, folder / f"Chests/{name}_Open.svg", items.draw_chest, *materials, True)
        save(320, folder / f"Icons/{name}.svg", prize, materials)
        save(96, art / f"Icons/Medal_{place}.svg", medal, materials[1])
    save(96, folder / "Actions/Tutorial.svg", icons.scroll)
    save(96, folder / "Actions/Match.svg", crossed_flags)
    save(96, folder / "Actions/Wave.svg", icons.wave)
    save(96, folder / "Actions/WaveAgain.svg", wave_again)
    save(96, art / "Icons/Promotion.svg", arrow, hud_icons.GAIN, 0)
    save(96, art / "Icons/Demotion.svg", arrow, icons.RED, 180)
    save(96, art / "Icons/LeagueBoost.svg", boost)


def wave_again(pic):
    icons.wave(pic)
    for color, width in ((INK, 15), (icons.CREAM, 6)):
        pic.stroke("M78 62 A15 15 0 1 0 83 80", color, width)
    pic.path("M88 72 L89 52 L69 68Z", icons.CREAM, 4)


def prize(pic, materials):
    with pic.group("translate(0 -30)"):
        items.draw_chest(pic, *materials, False)
    with pic.group("translate(0 170) scale(1.5)"):
        icons.gem(pic)


# --- Events

WIDE, HIGH = 960, 400


def hollow(pic, dice, sky, woods):
    """The forest behind every event, clear of the picture's round corners."""
    pic.box(4, 4, WIDE - 8, HIGH - 8, 30, pic.slope(*sky), 0)
    for _ in range(26):
        pic.circle(dice.randint(30, WIDE - 30), dice.randint(20, 170), dice.choice((1.5, 2, 3)), WARM, 0, alpha=0.7)
    for color, foot, height in zip(woods, (330, 370), (170, 130)):
        for x in range(50, WIDE - 40, 43):
            top = foot - height * dice.uniform(0.6, 1)
            waist = (top + foot) / 2
            side = [(26, waist), (13, waist), (44, foot + 20)]
            pic.polygon([(x, top), *((x + dx, y) for dx, y in side), *((x - dx, y) for dx, y in side[::-1])], color, 0)
    ground = trace("M4 330 Q240 280 480 318 T", WIDE - 4, 310, "V366 A30 30 0 0 1 926 396 H34 A30 30 0 0 1 4 366Z")
    pic.path(ground, pic.slope("#4f8068", "#27484a"), 0)


def lantern_parade(pic, dice):
    hollow(pic, dice, ("#3a2a68", "#a4588c", "#ffb27a"), ("#6c4480", "#3c3060"))
    pic.stroke("M6 40 Q480 190 954 40", INK, 5)
    for index, hue in enumerate(("Splash", "Normal", "AntiAir", "Normal", "Freeze", "Poison")):
        x, size = 105 + 150 * index, (120, 150)[index % 2]
        share = x / WIDE
        y = 40 + 300 * share * (1 - share) + 0.46 * size
        pic.circle(x, y, 0.8 * size, pic.glow(WARM), 0)
        put(pic, lambda pic: lantern(pic, CLASSES[hue]), x, y, size, 7 * sin(2 * index))


def acorn_hunt(pic, dice):
    hollow(pic, dice, ("#7a4a78", "#f08a5d", "#ffe0a0"), ("#c8684c", "#7c3c48"))
    pic.circle(700, 220, 175, pic.glow(WARM, 1), 0)
    for x, y, size, turn in ((90, 90, 70, -20), (270, 150, 90, 25), (430, 80, 64, -35)):
        put(pic, acorn, x, y, size, turn)
    for x, y, turn in ((610, 205, -30), (790, 205, 30), (660, 160, -12), (742, 150, 16), (700, 215, 0)):
        put(pic, acorn, x, y, 125, turn)
    pic.path("M562 244 L838 244 C834 320 810 366 780 366 L620 366 C590 366 566 320 562 244Z", pic.barrel(*WOOD))
    pic.stroke("M572 292 H828 M586 330 H814 M630 250 L646 364 M700 250 V364 M770 250 L754 364", WOOD[2], 4)
    pic.box(548, 226, 304, 32, 16, pic.slope(*WOOD))


def firefly_race(pic, dice):
    hollow(pic, dice, ("#141b3b", "#27487c", "#58a0a8"), ("#27506c", "#1a3048"))
    put(pic, moon, 110, 96, 110)
    for x, y, size in ((400, 110, 90), (590, 240, 125), (800, 130, 175)):
        for back in range(1, 9):
            spark = x - size * (0.3 + 0.17 * back), y + size * 0.14 * (1 + sin(back * 0.8))
            pic.circle(round(spark[0]), round(spark[1]), size / 40 * (3 - back / 4), "#f4ff9a", 0, alpha=1 - back / 10)
        pic.circle(x, y, 0.7 * size, pic.glow("#f4ff9a", 0.7), 0)
        put(pic, firefly, x, y, size, 62)


EVENTS = {  # its picture, and the sign and file of its score
    "Lantern": (lantern_parade, lantern, "Lantern"),
    "Acorn": (acorn_hunt, acorn, "Acorn"),
    "Firefly": (firefly_race, firefly, "WeeklyEventScoreIcon"),
}


def draw(art):
    draw_leagues(art, art.parent / "UI/Leagues")
    for name, (scene, sign, score_icon) in EVENTS.items():
        pic = Picture(WIDE, HIGH)
        scene(pic, Random(name))
        pic.box(4, 4, WIDE - 8, HIGH - 8, 30, "none", 7)
        pic.save(art / f"Events/{name}.svg")
        pic = Picture(104)
        put(pic, sign, 52, 52, 100)
        pic.save(art.parent / f"UI/Events/ScoreIcons/{score_icon}.svg")
