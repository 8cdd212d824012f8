"""The hollow against the sky, in ink alone: it ends the pages of the interface."""

from palette import INK
from svg import Picture

WIDE, HIGH = 1200, 360


def mushroom(pic, x, size):
    cap = f"M{x - size} {250 - size} C{x - size} {250 - 2.1 * size} {x + size} {250 - 2.1 * size} {x + size} {250 - size}Z"
    pic.path(cap, INK, 0)
    pic.path(f"M{x - 0.4 * size} {260 - size} L{x + 0.4 * size} {260 - size} L{x + 0.5 * size} 330 L{x - 0.5 * size} 330Z", INK, 0)


def fir(pic, x, size):
    for step in range(3):
        half, top = size * (0.28 + 0.1 * step), 290 - size * (1.15 - 0.3 * step)
        pic.path(f"M{x} {top} L{x + half} {top + 0.5 * size} L{x - half} {top + 0.5 * size}Z", INK, 0)


def oak(pic, x, size):
    pic.path(f"M{x - 18} 320 L{x - 12} {270 - 0.5 * size} L{x + 12} {270 - 0.5 * size} L{x + 18} 320Z", INK, 0)
    for dx, dy, r in ((-0.5, 0.5, 0.4), (0.5, 0.52, 0.42), (0, 0.85, 0.5), (-0.25, 0.7, 0.45), (0.3, 0.75, 0.42)):
        pic.circle(x + dx * size, 270 - dy * size, r * size, INK, 0)


def lantern(pic, x, height):
    top = 300 - height
    pic.stroke(f"M{x} 320 V{top} Q{x} {top - 24} {x + 22} {top - 24} H{x + 34} V{top - 8}", INK, 7)
    pic.box(x + 20, top - 10, 28, 36, 9, INK, 0)


def draw(art):
    pic = Picture(WIDE, HIGH)
    pic.path(
        f"M0 {HIGH} L0 300 C120 262 210 268 330 292 C470 318 560 262 700 270 C850 280 930 318 1050 288 C1110 272 1160 270"
        f" {WIDE} 284 L{WIDE} {HIGH}Z",
        INK,
        0,
    )
    for x, size in ((60, 130), (128, 95), (1090, 110), (1150, 140), (560, 90)):
        fir(pic, x, size)
    oak(pic, 800, 160)
    for x, size in ((300, 74), (420, 50), (960, 58)):
        mushroom(pic, x, size)
    lantern(pic, 212, 110)
    lantern(pic, 650, 120)
    pic.save(art / "Village/Skyline.svg")
