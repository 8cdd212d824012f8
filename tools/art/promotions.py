"""The scratch card, the ladder's mark, and the poster of the sandbox's cross-promotion."""

import struct
import zlib
from math import hypot, sin

from icons import CREAM, LINE
from palette import BRASS, LEAF
from svg import Picture, star

FOIL = ("#d9c8ff", "#9f70ec", "#5836a8")


def foil(pic):
    pic.box(0, 0, 900, 900, 30, pic.slope(FOIL[1], FOIL[0], FOIL[1], FOIL[2], angle=(0, 0, 1, 1)), 0)
    for row in range(7):
        for column in range(7 - row % 2):
            x, y = 75 + 125 * column + 62 * (row % 2), 75 + 125 * row
            pic.polygon(star(x, y, 4, 26, 9), CREAM, 0, alpha=0.4)
    pic.circle(450, 450, 330, pic.glow("#ffe9b0", 0.9), 0)
    pic.circle(450, 450, 180, pic.ball(*BRASS), 12)
    pic.circle(450, 450, 146, "none", 6, ink=BRASS[2])
    pic.polygon(star(450, 456, 5, 118, 54), CREAM, 10)


def claimed(pic):
    pic.circle(48, 48, 42, pic.ball(*LEAF), LINE)
    pic.stroke("M29 50 L43 64 L68 34", CREAM, 11)


# A promotion's picture comes from the web, where the game takes no SVG. So the poster is painted point by point.
WIDTH, HEIGHT, SHORE = 928, 578, 390
LANTERNS = ((330, 305), (590, 305), (120, 420), (790, 450), (230, 510))


def mix(under, over, share):
    share = min(1, max(0, share))
    return [a + (b - a) * share for a, b in zip(under, over)]


def sky(x, y):
    color = mix((24, 26, 72), (226, 118, 112), (y / SHORE) ** 2)
    moon = hypot(x - 730, y - 125)
    color = mix(color, (255, 233, 176), 0.45 - moon / 380)
    color = mix(color, (255, 246, 222), 62.5 - moon)
    cell = (x // 58) * 7 + (y // 58) * 13
    color = mix(color, (255, 246, 222), (2.2 - hypot(x % 58 - 8 - cell * 11 % 42, y % 58 - 8 - cell * 17 % 42)) * (y < 232))
    color = mix(color, (88, 58, 112), y - 300 - 34 * sin(x / 110 + 1) - 10 * sin(x / 37))
    return mix(color, (48, 38, 84), y - 350 - 20 * sin(x / 80 + 4))


def poster_point(x, y):
    if y < SHORE:
        color = sky(x, y)
    else:
        color = mix(sky(int(x + 7 * sin(y / 3.5)), SHORE - 2 * (y - SHORE)), (22, 52, 96), 0.5)
    ink, wood = (42, 26, 48), (169, 105, 60)
    hull = min(y - 425 + ((x - 460) / 34) ** 2, (1 - hypot((x - 460) / 205, (y - 385) / 105)) * 105)
    sail = min(x - 470, 385 - y, (y - 150) * 0.42 + 14 * sin((y - 150) / 75) - (x - 470))
    jib = min(450 - x, 385 - y, (y - 200) * 0.5 - (450 - x))
    posts = max(min(3 - abs(x - px), y - top, 440 - y) for px, top in ((460, 140), (330, 305), (590, 305)))
    for inside, fill in ((sail, (255, 246, 222)), (jib, (244, 200, 150)), (posts, wood), (hull, wood)):
        color = mix(mix(color, ink, inside + 4), fill, inside)
    for lantern_x, lantern_y in LANTERNS:
        away = hypot(x - lantern_x, (y - lantern_y) * 0.85)
        color = mix(color, (255, 184, 90), 0.7 * (1 - min(1, away / 85)) ** 2)
        color = mix(mix(color, ink, 20 - away), mix((255, 246, 200), (243, 150, 58), away / 17), 17 - away)
    return color


def save_poster(file):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    rows = (b"\0" + bytes(int(part) for x in range(WIDTH) for part in poster_point(x, y)) for y in range(HEIGHT))
    header = struct.pack(">IIBBBBB", WIDTH, HEIGHT, 8, 2, 0, 0, 0)
    pixels = zlib.compress(b"".join(rows), 9)
    file.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", pixels) + chunk(b"IEND", b""))


def draw(art):
    for name, size, draw_picture in (("Foil", 900, foil), ("Claimed", 96, claimed)):
        pic = Picture(size)
        draw_picture(pic)
        pic.save(art / f"Promotions/{name}.svg")
    save_poster(art / "Promotions/LanternFerry.png")
