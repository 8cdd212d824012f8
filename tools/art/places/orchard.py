"""An orchard in autumn."""

from figures import MASTER, glare, mirrored
from palette import BRASS, INK, IVORY, WARM
from scenery import apple_tree, mushrooms, pumpkin, stones
from stages import LEFT, RIGHT, Mood
from svg import blob

CROWN = "M-0.6 0 C-0.9 -0.5 -0.5 -0.8 0 -0.8 C0.5 -0.8 0.9 -0.5 0.6 0Z"


def falling_leaves(pic, dice):
    for _ in range(110):
        with pic.group(
            f"translate({dice.randint(LEFT, RIGHT)} {dice.randint(400, 2600)}) rotate({dice.randint(0, 180)})"
        ):
            pic.stamp("M-1 0 Q0 -1 1 0 Q0 1 -1 0Z", dice.choice(("#f6ae34", "#e0642c", "#b8403f")), 0, 0, 13)


def apple_trees(pic, dice):
    for x, y, size, tone in ((430, 460, 84, 1), (318, 500, 112, 0), (840, 456, 80, 0), (940, 500, 108, 2)):
        apple_tree(pic, dice, x, y, size, MOOD.trees[tone])


MOOD = Mood(
    name="Orchard",
    stages=("amber_orchard",),
    sky=("#b0586c", "#f8a860", "#fff0b0"),
    ridges=("#d88858", "#b0644c", "#804844"),
    floor=("#9c7c44", "#8c6c3e", "#745438", "#4c3434"),
    patches=("#e0b858", "#5c3c34"),
    grass=("#c8a450", "#b08c44", "#64482f"),
    flowers=("#ffe9b0", "#f08a58"),
    trees=(
        ("#5c2c2c", "#94442c", "#c8702c", "#f4b04c"),
        ("#54382c", "#8c642c", "#c0942c", "#f0d064"),
        ("#4c2034", "#7c2c38", "#b04440", "#e8805c"),
    ),
    earth=("#e0c498", "#ecd4ac", "#d0b084", "#b8946c", "#f8e8c4", "#d8843c"),
    finds=(pumpkin, mushrooms, pumpkin, stones("#6c5450", "#9c8070")),
    tree=apple_tree,
    horizon=CROWN,
    weather=falling_leaves,
    landmarks=apple_trees,
)


def moth_queen(pic, frame):
    """The mother of all mothkin, in a collar of fur."""
    beat = (1, 0.84, 0.68, 0.86)[frame]
    wing = ("#ffd8c0", "#c8588c", "#54286c")
    pic.shadow(196, 358, 70 + beat * 20, 16, 0.3)
    with pic.group(f"translate(192 {176 + (0, -6, -10, -5)[frame]})"):
        for side in (-1, 1):
            with pic.group(f"scale({side * beat:.2f} 1)"):
                pic.path(
                    "M20 20 C80 10 150 50 132 104 C124 128 130 146 140 160 C80 150 30 110 18 60Z", pic.ball(*wing), 8
                )
                pic.path("M20 0 C44 -100 140 -150 180 -104 C196 -36 130 40 20 34Z", pic.ball(*wing), 8)
                for x, y, r in ((124, -56, 31), (88, 80, 18)):
                    pic.circle(x, y, r, pic.ball(*BRASS), 6)
                    pic.circle(x, y, r * 0.48, "#3a1530", 0)
        for _ in mirrored(pic):
            pic.path("M24 -88 C30 -136 60 -156 88 -152 C84 -122 58 -100 24 -88Z", pic.slope(*IVORY), 6)
        pic.path("M-46 10 C-52 80 -22 136 0 140 C22 136 52 80 46 10Z", pic.ball("#d8b0e0", "#80509c", "#3f2748"), 8)
        pic.stroke("M-40 70 Q0 88 40 70 M-28 102 Q0 116 28 102", WARM, 6, alpha=0.8)
        pic.path(blob(0, 10, [78, 62] * 9, 0.62), pic.ball(*IVORY), 7)
        pic.ellipse(0, -44, 60, 52, pic.ball("#d8b0e0", "#80509c", "#3f2748"), 8)
        pic.polygon(
            [(-30, -86), (-38, -128), (-16, -110), (0, -140), (16, -110), (38, -128), (30, -86)], pic.slope(*BRASS), 6
        )
        with pic.front():
            glare(pic, -42, 27, 17)
            pic.stroke("M-9 -8 Q0 -15 9 -8", INK, 6)


FIGURES = {"MothQueen": (MASTER, moth_queen)}
