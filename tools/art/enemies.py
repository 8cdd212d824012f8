"""What wanders into the hollow: soft, round and a little silly. Four frames make a step."""

from math import cos, pi, sin

from palette import INK, LEAF, WARM
from svg import Picture, blob, number, star

FRAMES = 4


def eyes(pic, cx, cy, apart, r, look=(0, 2)):
    for side in (-1, 1):
        x = cx + side * apart
        pic.ellipse(x, cy, r, r * 1.15, "#fffdf2", 4)
        pic.ellipse(x + look[0], cy + look[1], r * 0.58, r * 0.7, "#2b1733", 0)
        pic.circle(x + look[0] - r * 0.22, cy + look[1] - r * 0.28, r * 0.22, "#ffffff", 0)


def cheeks(pic, cx, cy, apart, r, color="#ff8f9a"):
    for side in (-1, 1):
        pic.ellipse(cx + side * apart, cy, r, r * 0.6, color, 0, alpha=0.55)


def berry(pic, sway=0):
    """The walker above its feet, around its own lowest point."""
    pic.path(
        "M0 -112 C42 -112 66 -78 66 -44 C66 -12 40 2 0 2 C-40 2 -66 -12 -66 -44 C-66 -78 -42 -112 0 -112Z",
        pic.ball("#ffb0b4", "#dd5f86", "#85306f"),
    )
    pic.path(
        "M0 -52 C26 -52 40 -38 40 -22 C40 -6 22 -4 0 -4 C-22 -4 -40 -6 -40 -22 C-40 -38 -26 -52 0 -52Z",
        "#ffe0cf",
        0,
        alpha=0.7,
    )
    pic.path(
        "M0 -105 C39 -105 60 -76 60 -44 C60 -16 38 -4 0 -4 C-38 -4 -60 -16 -60 -44 C-60 -76 -39 -105 0 -105Z",
        "none",
        5,
        ink=pic.rim(),
    )
    with pic.group(f"rotate({number(sway)} 0 -108)"):
        pic.path(
            "M0 -106 C-8 -130 -34 -140 -50 -130 C-46 -110 -22 -100 0 -106Z", pic.slope(*LEAF, angle=(0, 0, 1, 1)), 5
        )
        pic.path("M0 -106 C6 -126 26 -136 42 -130 C40 -112 20 -102 0 -106Z", pic.slope(*LEAF), 5)
    eyes(pic, 0, -62, 23, 14)
    cheeks(pic, 0, -42, 42, 9)
    pic.stroke("M-9 -40 C-4 -33 4 -33 9 -40", INK, 5)


def grubling(pic, frame):
    """The walker: a berry on two feet."""
    swing = sin(frame * pi / 2)
    lift = abs(swing) * 7
    wide = 1 + 0.05 * cos(frame * pi)
    pic.shadow(98, 168, 58, 14)
    for side in (-1, 1):
        step = max(0, swing * side) * 12
        pic.ellipse(96 + side * 24, 162 - step, 19, 12, pic.ball("#d76a86", "#a73d68", "#662050"), 5)
    with pic.group(f"translate(96 {number(160 - lift)}) scale({wide:.2f} {2 - wide:.2f})"):
        berry(pic, swing * 9)


def skitter(pic, frame):
    """The quick one: a chestnut mouse that is all ears and hurry."""
    swing = sin(frame * pi / 2)
    bounce = abs(cos(frame * pi / 2)) * 9
    fur = ("#ffd98a", "#f29a3e", "#a34a26")
    pic.shadow(82, 136, 44, 11)
    for side in (-1, 1):
        pic.ellipse(80 + side * (20 + 8 * swing * side), 132 - max(0, -swing * side) * 12, 14, 8, pic.ball(*fur), 5)
    with pic.group(f"translate(80 {number(130 - bounce)}) rotate({number(swing * 5)})"):
        pic.stroke(f"M36 -18 C62 -14 66 -{number(34 + swing * 8)} 58 -{number(48 + swing * 10)}", INK, 12)
        pic.stroke(f"M36 -18 C62 -14 66 -{number(34 + swing * 8)} 58 -{number(48 + swing * 10)}", fur[1], 5)
        for side in (-1, 1):
            with pic.group(f"rotate({number(side * (30 + swing * 4))} 0 -50)"):
                pic.ellipse(0, -86, 17, 30, pic.ball(*fur))
                pic.ellipse(0, -84, 8, 19, "#ffc9c0", 0)
        pic.path(
            "M0 -78 C32 -78 48 -54 48 -32 C48 -8 28 2 0 2 C-28 2 -48 -8 -48 -32 C-48 -54 -32 -78 0 -78Z", pic.ball(*fur)
        )
        pic.ellipse(0, -18, 25, 15, "#fff0d0", 0, alpha=0.8)
        pic.path(
            "M0 -72 C28 -72 42 -52 42 -32 C42 -10 26 -4 0 -4 C-26 -4 -42 -10 -42 -32 C-42 -52 -28 -72 0 -72Z",
            "none",
            4,
            ink=pic.rim(),
        )
        eyes(pic, 0, -42, 18, 11, (0, 3))
        pic.ellipse(0, -24, 6, 4.5, "#7a2340", 3)


def mothkin(pic, frame):
    """The flyer: a moth drunk on lantern light. Its shadow stays on the ground."""
    beat = (1, 0.72, 0.5, 0.78)[frame]
    bob = (0, -5, -8, -4)[frame]
    pic.shadow(114, 196, 38 + beat * 8, 9, 0.26)
    wing = ("#fffbe4", "#bfe3cf", "#5c9a9c")
    with pic.group(f"translate(112 {96 + bob})"):
        for side in (-1, 1):
            with pic.group(f"scale({side * beat:.2f} 1)"):
                pic.path("M14 12 C40 8 78 28 70 58 C62 78 30 66 12 34Z", pic.ball(*wing))
                pic.path("M12 0 C26 -52 74 -70 98 -46 C106 -14 66 22 12 18Z", pic.ball(*wing))
                pic.circle(68, -26, 14, pic.ball("#ffe694", "#f6ae34", "#b9611d"), 4)
                pic.circle(66, -28, 5, "#5a2440", 0)
                pic.circle(48, 44, 8, pic.ball("#ffe694", "#f6ae34", "#b9611d"), 4)
        for side in (-1, 1):
            pic.stroke(f"M{side * 8} -38 C{side * 10} -56 {side * 22} -64 {side * 34} -62", INK, 6)
            pic.circle(side * 34, -62, 6, WARM, 4)
        pic.path(
            "M0 -46 C24 -46 32 -26 30 -2 C28 30 14 52 0 52 C-14 52 -28 30 -30 -2 C-32 -26 -24 -46 0 -46Z",
            pic.ball("#fff7dc", "#e4c99a", "#9a7160"),
        )
        pic.stroke("M-24 16 C-10 24 10 24 24 16 M-17 34 C-8 39 8 39 17 34", "#8b5f58", 4, alpha=0.7)
        eyes(pic, 0, -18, 13, 11, (0, 1))
        cheeks(pic, 0, -3, 20, 6)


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
        for side in (-1, 1):
            pic.circle(side * 42, -104, 34, pic.glow("#ffb93c", 0.9), 0)
            pic.ellipse(side * 42, -104, 21, 23, pic.ball("#fffbe0", "#ffd25c", "#f08a2a"), 7)
            pic.ellipse(side * 40, -100, 8, 12, "#3a1530", 0)
            pic.stroke(f"M{side * 70} -138 L{side * 24} -122", INK, 13)
        pic.path("M-52 -62 C-30 -48 30 -48 52 -62 C46 -30 -46 -30 -52 -62Z", "#2b1030", 7)
        pic.polygon([(-34, -56), (-20, -53), (-28, -40)], "#fff4d8", 0)
        pic.polygon([(34, -56), (20, -53), (28, -40)], "#fff4d8", 0)
        pic.stroke("M-104 -150 C-108 -110 -116 -70 -115 -36", WARM, 6, alpha=0.6)


def puff(pic, frame):
    """What is left of them: a puff of dust, a few leaves."""
    spread = (0.45, 0.8, 1, 1.12)[frame]
    alpha = (1, 0.95, 0.7, 0.3)[frame]
    size = (1, 1, 0.78, 0.5)[frame]
    dust = pic.ball("#fff8e4", "#e8cfc4", "#a98aa6")
    for i, r in enumerate((30, 24, 28, 22, 30, 25, 27)):
        x = 96 + sin(i * 0.9 + 0.3) * 56 * spread
        y = 100 - cos(i * 0.9 + 0.3) * 46 * spread
        pic.circle(x, y, r * size, dust, 5 if frame < 2 else 0, alpha=alpha)
    if frame < 2:
        pic.path(
            blob(96, 100, [(40, 54)[frame] * 0.9, (40, 54)[frame]] * 5), pic.ball("#ffffff", "#fff0da", "#e4c8c4"), 0
        )
    for i in range(4):
        x = 96 + sin(i * 1.57 + 0.8) * 76 * spread
        y = 96 - cos(i * 1.57 + 0.8) * 70 * spread
        pic.polygon(star(x, y, 4, 13 * size, 5 * size, i * 20), "#ffd977", 0, alpha=alpha)


PICTURES = {
    "Grubling": (192, 192, grubling),
    "Skitter": (160, 160, skitter),
    "Mothkin": (224, 224, mothkin),
    "StumpKing": (384, 384, stump_king),
    "Puff": (192, 192, puff),
}


def draw(art):
    for name, (width, height, picture) in PICTURES.items():
        for frame in range(FRAMES):
            pic = Picture(width, height)
            picture(pic, frame)
            pic.save(art / f"Enemies/{name}_{frame}.svg")
