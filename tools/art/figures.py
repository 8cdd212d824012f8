"""How everybody who wanders into the hollow is built, and how they walk. Four frames make a step."""

from palette import INK
from svg import Picture, number

FRAMES = 4
MASTER = 384  # the size of their pictures: twice that of anybody else


def eyes(pic, cx, cy, apart, r, look=(0, 2)):
    for side in (-1, 1):
        x = cx + side * apart
        pic.ellipse(x, cy, r, r * 1.15, "#fffdf2", 4)
        pic.ellipse(x + look[0], cy + look[1], r * 0.58, r * 0.7, "#2b1733", 0)
        pic.circle(x + look[0] - r * 0.22, cy + look[1] - r * 0.28, r * 0.22, "#ffffff", 0)


def cheeks(pic, cx, cy, apart, r, color="#ff8f9a"):
    for side in (-1, 1):
        pic.ellipse(cx + side * apart, cy, r, r * 0.6, color, 0, alpha=0.55)


def feet(pic, x, y, apart, swing, colors, size=1):
    for side in (-1, 1):
        pic.ellipse(x + side * apart, y - max(0, swing * side) * 12 * size, 18 * size, 11 * size, pic.ball(*colors), 5)


def stride(pic, x, y, swing, lift=7, lean=3):
    """The body above the feet, around its own lowest point."""
    return pic.group(f"translate({x} {number(y - abs(swing) * lift)}) rotate({number(swing * lean)})")


def glare(pic, y, apart, r=21):
    for side in (-1, 1):
        pic.circle(side * apart, y, r * 1.6, pic.glow("#ffb93c", 0.9), 0)
        pic.ellipse(side * apart, y, r, r + 2, pic.ball("#fffbe0", "#ffd25c", "#f08a2a"), 7)
        pic.ellipse(side * (apart - 2), y + 4, r * 0.38, r * 0.57, "#3a1530", 0)
        pic.stroke(f"M{side * (apart + r + 7)} {y - r - 13} L{side * (apart - r + 3)} {y - r + 3}", INK, 13)


def mirrored(pic):
    """Draws the loop's body on the right, and once more on the left."""
    for side in (1, -1):
        with pic.group(f"scale({side} 1)"):
            yield side


def draw_walks(art, figures):
    for name, (size, figure) in figures.items():
        for frame in range(FRAMES):
            for view in ("", "_Back"):
                pic = Picture(size, is_from_behind=bool(view))
                figure(pic, frame)
                pic.save(art / f"Enemies/{name}{view}_{frame}.svg")
