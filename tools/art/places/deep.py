"""Gorvin's cave under the roots."""

from math import pi, sin

from figures import MASTER, feet, glare, mirrored, stride
from palette import INK, IRON, IVORY
from scenery import crag, crystals, stones
from stages import LEFT, RIGHT, Mood
from svg import number

SPIRE = "M-0.5 0 Q-0.14 -0.3 0 -1 Q0.14 -0.3 0.5 0Z"


def roots(pic, dice):
    for x in range(LEFT + 20, RIGHT, 74):
        pic.stamp(
            "M-0.5 0 Q-0.1 0.4 -0.16 0.7 Q-0.1 0.9 0.1 1 Q0 0.8 0.1 0.6 Q0.2 0.3 0.5 0Z",
            "#1c1428",
            x,
            0,
            96,
            dice.uniform(90, 250),
        )


def great_crystals(pic, dice):
    for x, y, size in ((430, 476, 1.4), (340, 560, 2.2), (930, 510, 2)):
        with pic.group(f"translate({x} {y}) scale({size})"):
            crystals(pic, dice, 0, 0)


MOOD = Mood(
    name="Deep",
    stages=("gorvins_deep",),
    sky=("#1c1428", "#64284c", "#ff7a4c"),
    ridges=("#6c3050", "#4c2848", "#34203c"),
    floor=("#483860", "#403458", "#342a4c", "#201c34"),
    patches=("#8060a8", "#1c1830"),
    grass=("#64548c", "#2c2444"),
    flowers=("#78e0d8", "#c8a0f8", "#ff9a6c"),
    trees=(("#1c1830", "#302848", "#4c4068", "#786890"), ("#24182c", "#402844", "#604060", "#906880")),
    earth=("#a07c80", "#b08c8c", "#8c6c74", "#745864", "#c8a49c", "#e08c5c"),
    finds=(crystals, crystals, stones("#302848", "#64548c")),
    motes="#ff9a5c",
    tree=crag,
    has_bushes=False,
    horizon=SPIRE,
    weather=roots,
    landmarks=great_crystals,
)


def old_gorvin(pic, frame):
    """The badger under the roots, with the last lantern on his staff."""
    swing = sin(frame * pi / 2)
    cloak = ("#e0705c", "#94303f", "#481c3c")
    pic.shadow(190, 354, 136, 26, 0.42)
    feet(pic, 180, 346, 54, swing, IRON, 2)
    with stride(pic, 180, 342, swing, 7, 2):
        pic.path(
            "M0 -220 C90 -220 116 -120 132 -14 L96 -26 L70 0 L36 -18 L0 2 L-36 -18 L-70 0 L-96 -26 L-132 -14 C-116 -120 -90 -220 0 -220Z",
            pic.ball(*cloak),
            8,
        )
        for color, line in ((INK, 24), ("#a9693c", 11)):
            pic.stroke("M128 -4 L134 -270 C136 -312 180 -312 172 -276", color, line)
        with pic.group(f"translate(170 -276) rotate({number(swing * 8)})"):
            pic.circle(0, 36, 34, pic.glow("#ffd071", 0.9), 0)
            pic.path("M-14 12 L14 12 L20 52 L10 64 L-10 64 L-20 52Z", pic.ball("#fffbe0", "#ffd667", "#f2903a"), 6)
            pic.polygon([(-20, 14), (0, -2), (20, 14)], IRON[1], 6)
        pic.circle(128, -124, 23, pic.ball(*IRON), 7)
        for _ in mirrored(pic):
            pic.circle(72, -254, 27, pic.ball(*IRON), 8)
            pic.circle(72, -254, 11, IVORY[1], 0)
        with pic.front():
            pic.path("M-62 -140 C-60 -80 -24 -60 0 -30 C24 -60 60 -80 62 -140Z", pic.slope(*IVORY), 7)
        pic.path(
            "M0 -270 C70 -270 104 -220 100 -170 C70 -134 34 -112 0 -112 C-34 -112 -70 -134 -100 -170 C-104 -220 -70 -270 0 -270Z",
            pic.ball(*IVORY),
            8,
        )
        for _ in mirrored(pic):
            pic.path("M22 -266 Q48 -262 64 -248 C84 -200 64 -160 26 -132 C14 -170 16 -220 22 -266Z", IRON[2], 0)
        pic.path(
            "M-44 -262 L-54 -308 L-24 -288 L0 -322 L24 -288 L54 -308 L44 -262 Q0 -274 -44 -262Z",
            pic.slope("#f0dcff", "#a876f0", "#5a35a8"),
            7,
        )
        with pic.front():
            glare(pic, -194, 44, 18)
            pic.ellipse(0, -136, 21, 15, pic.ball(*IRON), 6)


FIGURES = {"OldGorvin": (MASTER, old_gorvin)}
