"""What power-ups leave on the board: zones, which fill their picture, strikes, and the sight that aims them."""

from random import Random

from effects import FRAMES
from items import BOLT, HONEY, blackberry, firefly, seed_tuft, thunder_nut, vine
from palette import INK, LEAF
from svg import Picture, blob, number, polar, ring, rounded, star

ZONE = 384
MIDDLE = ZONE // 2


def honey(pic):
    dice = Random(2)
    puddle = blob(MIDDLE, MIDDLE, [dice.uniform(176, 188) if i % 2 else dice.uniform(156, 170) for i in range(16)])
    pic.path(puddle, pic.ball(*HONEY), 6, ink="#8a4a1c", alpha=0.82)
    for x, y in ((150, 170), (198, 198), (150, 226), (246, 170), (246, 226), (198, 142)):
        pic.path(rounded(ring(x, y, 6, 28, 30), 5), "none", 4, ink=HONEY[2], alpha=0.55)
    pic.stroke("M62 160 Q76 92 142 66 M168 58 L184 56", "#ffffff", 9, alpha=0.7)


def moonlight(pic):
    pic.circle(MIDDLE, MIDDLE, 188, "#c8b4ff", 0, alpha=0.24)
    pic.circle(MIDDLE, MIDDLE, 186, pic.glow("#ffffff", 0.55), 5, ink="#f0e8ff")
    pic.circle(MIDDLE, MIDDLE, 158, "none", 2, ink="#f0e8ff", alpha=0.7)
    for i in range(12):
        with pic.group(f"rotate({i * 30} {MIDDLE} {MIDDLE})"):
            if i % 2:
                pic.polygon(star(MIDDLE, 20, 4, 10, 3), "#ffffff", 0)
            else:
                pic.stamp("M0.3 -1 C-1.3 -1 -1.3 1 0.3 1 C-0.5 0.5 -0.5 -0.5 0.3 -1Z", "#fffbe0", MIDDLE, 20, 10)


def brambles(pic):
    pic.circle(MIDDLE, MIDDLE, 176, LEAF[2], 0, alpha=0.45)
    for r, thorns in ((164, 30), (108, 20), (50, 10)):
        vine(pic, MIDDLE, MIDDLE, r, 11, thorns)
    for i in range(7):
        blackberry(pic, *polar(MIDDLE, MIDDLE, 136 if i % 2 else 82, i * 52), 9)


def dandelions(pic):
    pic.circle(MIDDLE, MIDDLE, 186, "#bfeaff", 0, alpha=0.3)
    pic.circle(MIDDLE, MIDDLE, 186, "none", 6, ink="#ffffff")
    for i in range(12):
        seed_tuft(pic, *polar(MIDDLE, MIDDLE, 130, i * 30), i * 30, 34)
    for i in range(3):
        with pic.group(f"rotate({i * 120} {MIDDLE} {MIDDLE})"):
            pic.stroke("M192 192 C240 180 256 120 184 92 M204 80 L184 92 L194 114", "#ffffff", 8, alpha=0.85)


def draw_thunder(pic, frame):
    half, reach = pic.width / 2, (0.4, 0.72, 0.9, 0.96)[frame]
    pic.circle(half, half, half, pic.glow("#bfeaff", (0.9, 1, 0.6, 0.25)[frame]), 0)
    pic.circle(half, half, half * reach, "none", (26, 20, 11, 5)[frame], ink="#e6fbff", alpha=(1, 0.9, 0.7, 0.4)[frame])
    if frame < 2:
        pic.polygon(
            star(half, half, 9, half * reach, half * reach * 0.5, frame * 20), pic.ball("#ffffff", "#fff0a0", "#ffbe3c")
        )
    for i in range(7 if frame else 0):
        place = f"rotate({number(i * 360 / 7)} {half} {half}) translate({half} {number(half * (1 - reach * 0.78))})"
        pic.path(BOLT, "#fff0a0", 3, transform=f"{place} scale({(1.7, 1.4, 0.8)[frame - 1]})")


def draw_fireflies(pic, frame):
    half = pic.width / 2
    pic.circle(half, half, half * 0.9, pic.glow("#f4ff8a", (1, 0.9, 0.5, 0.2)[frame]), 0)
    if frame < 2:
        pic.polygon(
            star(half, half, 6, 50 + 26 * frame, 20 + 8 * frame, frame * 30),
            pic.ball("#ffffff", "#fbffc8", "#d8f050"),
            4,
        )
    for i in range(7):
        firefly(pic, *polar(half, half, half * (0.3, 0.5, 0.68, 0.8)[frame], i * 51 + frame * 22), (9, 10, 8, 5)[frame])


def draw_reticle(pic):
    for color, line in ((INK, 13), ("#fff6de", 7)):
        for i in range(4):
            with pic.group(f"rotate({i * 90} {MIDDLE} {MIDDLE})"):
                pic.stroke("M224 13 A182 182 0 0 1 371 160 M192 8 L192 46 M192 164 L192 178", color, line)


def draw(art):
    for name, picture in (
        ("Zones/HoneyPot", honey),
        ("Zones/MoonLantern", moonlight),
        ("Zones/BramblePatch", brambles),
        ("Zones/DandelionClock", dandelions),
        ("Board/Reticle", draw_reticle),
    ):
        pic = Picture(ZONE)
        picture(pic)
        pic.save(art / f"{name}.svg")
    pic = Picture(144)
    with pic.group("scale(0.75)"):
        thunder_nut(pic)
    pic.save(art / "Projectiles/ThunderNut.svg")
    for name, size, picture in (("ThunderNut", 512, draw_thunder), ("Firefly", 320, draw_fireflies)):
        for frame in range(FRAMES):
            pic = Picture(size)
            picture(pic, frame)
            pic.save(art / f"Projectiles/{name}_Impact_{frame}.svg")
