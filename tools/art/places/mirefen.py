"""A marsh: mist, reeds and wet feet."""

from math import pi, sin

from figures import MASTER, feet, glare, mirrored, stride
from palette import LEAF
from scenery import lily_pool, mushrooms, reeds
from stages import LEFT, RIGHT, Mood

SNAG = "M-0.08 0 L-0.06 -0.5 L-0.34 -0.76 L-0.04 -0.62 L0 -1 L0.05 -0.56 L0.3 -0.8 L0.08 -0.44 L0.1 0Z"


def mist(pic, dice):
    for y in range(380, 1800, 170):
        pic.ellipse(dice.uniform(LEFT, RIGHT), y, 900, 70, pic.glow("#d8f0dc", 0.3), 0)


def pools(pic, dice):
    for x, y, size in ((920, 450, 1.4), (400, 576, 1.7)):
        with pic.group(f"translate({x} {y}) scale({size})"):
            lily_pool(pic, dice, 0, 0)


MOOD = Mood(
    name="Mirefen",
    stages=("mirefen",),
    sky=("#2c4a4c", "#7c9c7c", "#e8f4b0"),
    ridges=("#62846c", "#466858", "#304c44"),
    floor=("#566c44", "#4c643e", "#3c5438", "#263c34"),
    patches=("#9cb060", "#1f3c38"),
    grass=("#8ca458", "#748c4c", "#30482f"),
    flowers=("#e8f4b0", "#c0e8d8"),
    trees=(("#1c2e28", "#2c4430", "#48603a", "#84984c"), ("#182c30", "#244440", "#38604c", "#6c9468")),
    earth=("#a09878", "#b0a884", "#8c8868", "#74785a", "#c4bc98", "#6c8454"),
    finds=(lily_pool, reeds, lily_pool, mushrooms),
    motes="#b8ffd0",
    horizon=SNAG,
    weather=mist,
    landmarks=pools,
)


def bog_mother(pic, frame):
    """A toad as wide as the path, under a water lily."""
    swing = sin(frame * pi / 2)
    skin = ("#a8e0c0", "#4a9488", "#24485c")
    pic.shadow(198, 350, 156, 28, 0.42)
    feet(pic, 192, 342, 112, swing, skin, 2.2)
    with stride(pic, 192, 342, swing, 10, 2):
        for _ in mirrored(pic):
            pic.ellipse(122, -62, 46, 58, pic.ball(*skin), 8)
            pic.circle(70, -196, 42, pic.ball(*skin), 8)
        pic.path(
            "M0 -214 C100 -214 142 -150 138 -84 C134 -16 80 2 0 2 C-80 2 -134 -16 -138 -84 C-142 -150 -100 -214 0 -214Z",
            pic.ball(*skin),
            8,
        )
        for x, y, r in ((-108, -120, 10), (-92, -148, 7), (110, -112, 11), (96, -146, 6), (0, -176, 8), (-116, -90, 6)):
            pic.circle(x, y, r, "#d8e88a", 4)
        with pic.front():
            pic.ellipse(0, -60, 90 + swing * 5, 52 + swing * 3, pic.ball("#fffbe0", "#f0e0a0", "#c0a868"), 0)
            pic.path("M-96 -128 Q0 -164 96 -128 Q0 -104 -96 -128Z", "#2b1030", 8)
            pic.path("M14 -128 C10 -88 54 -88 50 -130Z", pic.ball("#ffb0b4", "#dd5f86", "#85306f"), 6)
            glare(pic, -194, 70, 23)
        pic.ellipse(0, -224, 62, 17, pic.slope(*LEAF), 6)
        for angle in (-62, 62, -31, 31, 0):
            with pic.group(f"translate(0 -228) rotate({angle})"):
                pic.path(
                    "M0 0 C-30 -22 -20 -54 0 -74 C20 -54 30 -22 0 0Z", pic.slope("#ffffff", "#ffd0e6", "#f26fa6"), 6
                )


FIGURES = {"BogMother": (MASTER, bog_mother)}
