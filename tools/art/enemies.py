"""What wanders into the hollow anywhere on the road: soft, round and a little silly."""

from math import cos, pi, sin

from figures import FRAMES, cheeks, draw_walks, eyes, feet, stride
from palette import BRASS, INK, IVORY, LEAF, WARM, WOOD
from svg import Picture, blob, number, polar, star


def berry(pic, sway=0):
    """The walker above its feet, around its own lowest point."""
    pic.path(
        "M0 -112 C42 -112 66 -78 66 -44 C66 -12 40 2 0 2 C-40 2 -66 -12 -66 -44 C-66 -78 -42 -112 0 -112Z",
        pic.ball("#ffb0b4", "#dd5f86", "#85306f"),
    )
    with pic.front():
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
    with pic.front():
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
                with pic.front():
                    pic.ellipse(0, -84, 8, 19, "#ffc9c0", 0)
        pic.path(
            "M0 -78 C32 -78 48 -54 48 -32 C48 -8 28 2 0 2 C-28 2 -48 -8 -48 -32 C-48 -54 -32 -78 0 -78Z", pic.ball(*fur)
        )
        with pic.front():
            pic.ellipse(0, -18, 25, 15, "#fff0d0", 0, alpha=0.8)
        pic.path(
            "M0 -72 C28 -72 42 -52 42 -32 C42 -10 26 -4 0 -4 C-26 -4 -42 -10 -42 -32 C-42 -52 -28 -72 0 -72Z",
            "none",
            4,
            ink=pic.rim(),
        )
        with pic.front():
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
        with pic.front():
            eyes(pic, 0, -18, 13, 11, (0, 1))
            cheeks(pic, 0, -3, 20, 6)


def shellback(pic, frame):
    """The tough one: a snail under a house of blue stone."""
    swing = sin(frame * pi / 2)
    skin = ("#fff0c8", "#e6bd84", "#a5704e")
    pic.shadow(108, 186, 84, 14)
    with pic.group(f"translate(104 184) scale({1 + swing * 0.05:.2f} {1 - swing * 0.03:.2f})"):
        for x, lean in ((46, -8), (72, 10)):
            tip = number(x + lean + swing * 4)
            pic.stroke(f"M{x} -84 L{tip} -122", INK, 7)
            pic.circle(float(tip), -124, 8, pic.ball(*skin), 4)
        pic.path("M-92 0 C-70 -34 0 -30 24 -40 C14 -108 98 -116 94 -52 C92 -10 70 2 40 2Z", pic.ball(*skin))
        pic.circle(-24, -76, 62, pic.ball("#c4d4ff", "#6f80d0", "#3a3a84"))
        pic.stroke(
            "M-22 -72 C-10 -84 -34 -98 -46 -82 C-60 -58 -22 -42 -2 -60 C22 -86 -6 -122 -40 -114 C-66 -106 -78 -80 -70 -56",
            "#2e2a66",
            6,
        )
        pic.circle(-24, -76, 56, "none", 5, ink=pic.rim())
        with pic.front():
            eyes(pic, 62, -66, 14, 11, (2, 2))
            pic.stroke("M55 -42 Q63 -35 71 -42", INK, 5)


def capnurse(pic, frame):
    """The healer: a mushroom in a white cap with a heart on it."""
    swing = sin(frame * pi / 2)
    pic.shadow(98, 172, 52, 13)
    feet(pic, 96, 166, 20, swing, IVORY)
    with stride(pic, 96, 162, swing, lean=5):
        pic.path("M-30 -84 C-52 -30 -44 2 0 2 C44 2 52 -30 30 -84Z", pic.ball(*IVORY))
        pic.path(
            "M-78 -80 C-78 -164 78 -164 78 -80 C50 -62 -50 -62 -78 -80Z", pic.ball("#d8fff0", "#5fd6b0", "#25807c")
        )
        pic.stroke("M-64 -92 C-60 -116 -44 -128 -28 -133", WARM, 5, alpha=0.8)
        for x in (-52, 52):
            pic.ellipse(x, -90, 10, 8, "#ffffff", 0, alpha=0.85)
        pic.path("M0 -80 C-44 -106 -20 -138 0 -116 C20 -138 44 -106 0 -80Z", "#ffffff", 4)
        with pic.front():
            eyes(pic, 0, -46, 16, 11)
            cheeks(pic, 0, -28, 28, 7)
            pic.stroke("M-7 -25 Q0 -18 7 -25", INK, 4)


def drumtoad(pic, frame):
    """The one who hurries the others: a toad behind a drum."""
    swing = sin(frame * pi / 2)
    skin = ("#e8f79a", "#9cc244", "#4a7a38")
    pic.shadow(98, 172, 62, 14)
    feet(pic, 96, 166, 42, swing, skin)
    with stride(pic, 96, 162, swing):
        for side in (-1, 1):
            pic.circle(side * 30, -106, 22, pic.ball(*skin))
        pic.ellipse(0, -54, 60, 56, pic.ball(*skin))
        for x, y in ((-40, -70), (42, -64), (0, -94)):
            pic.circle(x, y, 5, skin[2], 0, alpha=0.5)
        with pic.front():
            eyes(pic, 0, -106, 30, 13)
            pic.stroke("M-28 -80 Q0 -64 28 -80", INK, 5)
            pic.path("M-40 -44 L-38 -4 Q0 14 38 -4 L40 -44Z", pic.barrel("#ffa08c", "#e2574c", "#8f2a3c"), 5)
            pic.stroke("M-34 -34 L-20 -4 L-6 -28 L8 0 L22 -30 L34 -8", WARM, 4)
            pic.ellipse(0, -44, 40, 14, pic.ball(*IVORY), 5)
        for side in (-1, 1):
            with pic.group(f"translate({side * 62} -52) rotate({number(side * (-20 + 40 * swing * side))})"):
                pic.box(-4, -48, 8, 52, 4, WOOD[0], 4)
                pic.circle(0, -48, 10, pic.ball(*IVORY), 4)
                pic.circle(0, 0, 11, pic.ball(*skin), 4)


def burrbag(pic, frame):
    """The one who brings others: a chestnut burr, with a lodger's ears sticking out."""
    swing = sin(frame * pi / 2)
    nut = ("#e0a070", "#9c5234", "#54282a")
    pic.shadow(110, 194, 68, 15)
    feet(pic, 108, 188, 28, swing, nut)
    with stride(pic, 108, 184, swing, lean=6):
        for side in (-1, 1):
            with pic.group(f"rotate({side * 12} 0 -70)"):
                pic.ellipse(0, -146 - swing * 4, 13, 26, pic.ball("#ffd98a", "#f29a3e", "#a34a26"), 5)
                pic.ellipse(0, -148 - swing * 4, 5, 15, "#ffc9c0", 0)
        pic.polygon(star(0, -68, 17, 82, 63), pic.ball("#f4e88a", "#b8a83c", "#66602e"))
        for angle in range(0, 360, 40):
            x, y = polar(0, -68, 42, angle)
            pic.polygon(star(x, y, 3, 11, 4, angle), "#66602e", 0, alpha=0.6)
        with pic.front():
            pic.path(
                "M0 -114 C34 -100 50 -78 48 -56 C44 -18 -44 -18 -48 -56 C-50 -78 -34 -100 0 -114Z", pic.ball(*nut), 5
            )
            eyes(pic, 0, -68, 19, 12)
            pic.ellipse(0, -42, 7, 6, INK, 0)


def wisp(pic, frame):
    """The reviver: a marsh light with a halo."""
    swing = sin(frame * pi / 2)
    pic.shadow(98, 176, 30, 8, 0.26)
    with pic.group(f"translate(96 {number(132 + swing * 5)})"):
        pic.circle(0, -44, 78, pic.glow("#b8a4ff", 0.7), 0)
        tip = number(swing * 14)
        flame = f"M0 0 C-56 0 -54 -56 -30 -80 L-22 -66 C-20 -86 -8 -92 {tip} -108 C14 -88 24 -84 24 -66 L34 -78 C54 -52 56 0 0 0Z"
        pic.path(flame, pic.ball("#ffffff", "#cfc0ff", "#7a62dc", cy=0.6))
        pic.ellipse(0, -112, 28, 9, "none", 12)
        pic.ellipse(0, -112, 28, 9, "none", 5, ink=BRASS[0])
        with pic.front():
            eyes(pic, 0, -38, 16, 11)
            pic.ellipse(0, -17, 5, 6, INK, 0)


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


WANDERERS = {
    "Grubling": (192, grubling),
    "Skitter": (160, skitter),
    "Mothkin": (224, mothkin),
    "Shellback": (208, shellback),
    "Capnurse": (192, capnurse),
    "Drumtoad": (192, drumtoad),
    "Burrbag": (216, burrbag),
    "Wisp": (192, wisp),
}


def draw(art):
    draw_walks(art, WANDERERS)
    for frame in range(FRAMES):
        pic = Picture(192)
        puff(pic, frame)
        pic.save(art / f"Enemies/Puff_{frame}.svg")
