"""The wood at home, in the last light."""

from math import pi, sin

from figures import MASTER, glare
from palette import LEAF, WARM
from scenery import mushrooms, stones
from stages import Mood
from svg import number

MOOD = Mood(
    name="Hollow",
    stages=("hollow_path",),
    sky=("#4b4468", "#8c5f7c", "#ffb27a"),
    ridges=("#77597c", "#514c70", "#344a60"),
    floor=("#4d7a70", "#4a7568", "#3f6a62", "#2c4b52"),
    patches=("#86b98a", "#24494e"),
    grass=("#74a985", "#659a7a", "#2f5657", "#2b5052"),
    flowers=("#fbe6b8", "#f0b3c2", "#c5d3f7"),
    trees=(
        ("#17333a", "#234a4c", "#356659", "#67986c"),
        ("#1b3040", "#29485a", "#3d6668", "#72a083"),
        ("#2a2744", "#413a5f", "#5f5377", "#a3828c"),
    ),
    earth=("#c39f7c", "#cfae8a", "#b48f70", "#a37e66", "#dcc09c", "#937060"),
    finds=(mushrooms, stones()),
)
DUEL = Mood(**vars(MOOD) | {"name": "Duel", "stages": ("duel_near", "duel_far")})


def stump_king(pic, frame):
    """The boss: an old stump that got up, crowned with antlers and one stolen lantern."""
    swing = sin(frame * pi / 2)
    lift = abs(swing) * 8
    bark = ("#c79a8a", "#7d5468", "#3f2748")
    pic.shadow(198, 350, 130, 28, 0.42)
    for side in (-1, 1):
        step = max(0, swing * side) * 18
        x = 192 + side * 62
        with pic.group(f"translate({x} {number(350 - step)})"):
            pic.path("M-42 0 C-46 -42 46 -42 42 0 C24 10 -24 10 -42 0Z", pic.ball(*bark), 8)
    with pic.group(f"translate(192 {number(340 - lift)}) rotate({number(swing * 2)})"):
        for side in (-1, 1):
            with pic.group(f"scale({side} 1)"):
                pic.path(
                    "M52 -206 C74 -226 84 -250 82 -282 C94 -276 100 -262 100 -248 "
                    "C112 -256 120 -272 120 -290 C136 -270 136 -240 118 -222 "
                    "C132 -220 146 -226 156 -238 C156 -208 120 -186 80 -180Z",
                    pic.slope("#fff4d8", "#e3c79a", "#9a7160"),
                    8,
                )
                pic.path(
                    f"M112 -128 C150 -{number(124 + swing * side * 10)} 162 -96 154 -62 "
                    "C146 -44 122 -48 120 -66 C120 -84 116 -92 104 -96Z",
                    pic.ball(*bark),
                    8,
                )
        pic.path(
            "M-104 -186 C-116 -120 -130 -60 -124 -22 C-84 4 84 4 124 -22 C130 -60 116 -120 104 -186Z",
            pic.ball(*bark, cx=0.3, cy=0.25, r=0.9),
            8,
        )
        pic.stroke(
            "M-88 -60 C-92 -40 -90 -28 -84 -18 M-60 -44 L-58 -14 M92 -70 C98 -48 96 -34 88 -20 M62 -42 L60 -14",
            bark[2],
            6,
            alpha=0.7,
        )
        pic.ellipse(0, -186, 106, 36, pic.slope("#f4cf9a", "#b87f58"), 8)
        for rx, ry in ((78, 25), (50, 15), (22, 6)):
            pic.ellipse(0, -186, rx, ry, "none", 4, ink="#8a5640", alpha=0.7)
        pic.path(
            "M-106 -176 C-96 -140 -78 -148 -72 -124 C-58 -146 -44 -140 -34 -156 C-66 -158 -94 -164 -106 -176Z",
            pic.slope(*LEAF),
            6,
        )
        pic.path(
            "M106 -176 C100 -150 84 -156 78 -136 C68 -156 56 -150 48 -158 C74 -160 96 -166 106 -176Z",
            pic.slope(*LEAF),
            6,
        )
        with pic.front():
            glare(pic, -104, 42)
            pic.path("M-52 -62 C-30 -48 30 -48 52 -62 C46 -30 -46 -30 -52 -62Z", "#2b1030", 7)
            pic.polygon([(-34, -56), (-20, -53), (-28, -40)], "#fff4d8", 0)
            pic.polygon([(34, -56), (20, -53), (28, -40)], "#fff4d8", 0)
        pic.stroke("M-104 -150 C-108 -110 -116 -70 -115 -36", WARM, 6, alpha=0.6)


FIGURES = {"StumpKing": (MASTER, stump_king)}
