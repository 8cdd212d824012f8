"""Snow under the northern lights."""

from math import pi, sin

from figures import MASTER, feet, glare, mirrored, stride
from palette import IRON, IVORY
from scenery import fir, pool, stones
from stages import HEIGHT, LEFT, RIGHT, Mood
from svg import blob

PEAK = "M-1.3 0 L-0.3 -0.7 L-0.1 -0.62 L0.15 -0.9 L1.3 0Z"


def frozen_pool(pic, dice, x, y):
    pool(pic, dice, x, y, 66, ("#5c94c8", "#b4e4f4"))


def sapling(pic, dice, x, y):
    fir(pic, dice, x, y + 24, 40, MOOD.trees[0])


def snowfall(pic, dice):
    pic.path(
        f"M{LEFT} 150 C100 20 560 190 {RIGHT} 30 L{RIGHT} 130 C700 270 260 110 {LEFT} 240Z",
        pic.slope((0, "#7cf0c8", 0), (0.6, "#7cf0c8", 0.35), (1, "#7cf0c8", 0)),
        0,
    )
    for _ in range(220):
        pic.circle(dice.randint(LEFT, RIGHT), dice.randint(0, HEIGHT), dice.uniform(2.5, 6), "#ffffff", 0, alpha=0.7)


def mere(pic, dice):
    """Frozen over."""
    for x, y, size in ((870, 446, 66), (936, 508, 94)):
        fir(pic, dice, x, y, size, MOOD.trees[0])
    with pic.group("translate(360 460) scale(2.1 1.5)"):
        frozen_pool(pic, dice, 0, 0)


MOOD = Mood(
    name="Frostmere",
    stages=("frostmere",),
    sky=("#141c44", "#34508c", "#9cd8f0"),
    ridges=("#8ca4d0", "#647cb0", "#485c94"),
    floor=("#a8c0e0", "#98b0d8", "#7c94c4", "#485888"),
    patches=("#f0f8ff", "#5c70ac"),
    grass=("#d8e8f8", "#7488b8"),
    flowers=("#ffffff", "#d8f0ff"),
    trees=(("#17333a", "#24485c", "#a4bce0", "#f0f8ff"), ("#1b3040", "#2c3c64", "#94acd8", "#e0ecfc")),
    earth=("#8c84a0", "#9c94b0", "#7c7494", "#686084", "#d8e4f4", "#b4bcd8"),
    finds=(sapling, frozen_pool, stones("#5c688c", "#e0ecfc")),
    motes="#d8f0ff",
    tree=fir,
    has_bushes=False,
    horizon=PEAK,
    weather=snowfall,
    landmarks=mere,
)


def rime_tusk(pic, frame):
    """A boar with a ridge of ice."""
    swing = sin(frame * pi / 2)
    fur = ("#b4b8dc", "#5c6298", "#2e2c58")
    pic.shadow(198, 350, 140, 28, 0.42)
    feet(pic, 192, 342, 70, swing, IRON, 2.1)
    with stride(pic, 192, 336, swing, 12, 3):
        for angle, length in ((-58, 176), (58, 176), (-30, 190), (30, 190), (0, 204)):
            with pic.group(f"translate(0 -108) rotate({angle})"):
                pic.polygon(
                    [(0, -length), (27, 46 - length), (20, -90), (-20, -90), (-27, 46 - length)],
                    pic.barrel("#ffffff", "#a4e4fa", "#3f8cd0"),
                    7,
                )
        pic.path(blob(0, -108, [138, 124] * 11, 0.86), pic.ball(*fur), 8)
        pic.path(
            "M-84 -186 C-50 -232 50 -232 84 -186 Q60 -166 42 -184 Q20 -160 0 -180 Q-22 -160 -42 -184 Q-62 -166 -84 -186Z",
            pic.slope("#ffffff", "#d4ecfa"),
            6,
        )
        for _ in mirrored(pic):
            pic.path("M86 -168 C110 -200 146 -196 160 -180 C150 -146 122 -134 100 -138Z", pic.ball(*fur), 7)
        with pic.front():
            glare(pic, -122, 48, 19)
            for _ in mirrored(pic):
                pic.path("M44 -30 C108 -18 136 -70 118 -128 C106 -84 84 -66 46 -66Z", pic.slope(*IVORY), 7)
            pic.ellipse(0, -60, 54, 40, pic.ball("#ffd8d8", "#e094a8", "#94507c"), 8)
            for side in (-1, 1):
                pic.ellipse(side * 19, -60, 9, 14, "#3a1530", 0)


FIGURES = {"RimeTusk": (MASTER, rime_tusk)}
