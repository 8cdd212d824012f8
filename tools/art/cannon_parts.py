"""What all cannons are built from. `rank` 0 to 2 is the look of merge levels 1-2, 3-4 and 5-6."""

from palette import BRASS, CLASSES, STONE, WOOD

SIZE = 256
MIDDLE = SIZE // 2


def metal(rank):
    return (WOOD, STONE, BRASS)[rank]


def both_sides(pic):
    """Draws the loop's body on the left, and once more mirrored."""
    for transform in ("", f"translate({SIZE} 0) scale(-1 1)"):
        with pic.group(transform):
            yield


def hub(pic, kind, r, rank):
    """The turning plate that every cannon stands on."""
    _, middle, dark = CLASSES[kind]
    pic.circle(MIDDLE, MIDDLE, r, pic.slope(*metal(rank)))
    pic.circle(MIDDLE, MIDDLE, r - 9, pic.slope(dark, middle), 4)


def tube(pic, x, top, bottom, width, colors, mouth=1.0):
    """A barrel narrowing towards `bottom`, its mouth at `top`."""
    half, wide = width / 2, width / 2 * mouth
    pic.polygon([(x - half, bottom), (x - wide, top), (x + wide, top), (x + half, bottom)], pic.barrel(*colors))


def band(pic, x, y, width, height, colors):
    pic.box(x - width / 2, y, width, height, height / 2.4, pic.barrel(*colors), 5)
