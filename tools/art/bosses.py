"""The masters of the five stages: twice as large as anybody, and all with the same burning eyes."""

from math import pi, sin

from enemies import draw_walks, feet, stride
from palette import BRASS, INK, IRON, IVORY, LEAF, WARM
from svg import blob, number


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


BOSSES = {
    "StumpKing": stump_king,
    "BogMother": bog_mother,
    "MothQueen": moth_queen,
    "RimeTusk": rime_tusk,
    "OldGorvin": old_gorvin,
}


def draw(art):
    draw_walks(art, {name: (384, figure) for name, figure in BOSSES.items()})
