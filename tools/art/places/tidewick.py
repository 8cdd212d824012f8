"""A shore at blue dusk. The tide is out, and left its best behind."""

from math import pi, sin

from figures import MASTER, cheeks, eyes, feet, glare, mirrored, stride
from palette import BRASS, INK, IVORY
from scenery import pool
from stages import LEFT, RIGHT, Mood
from svg import number, star, trace

SWELL = "M-1.5 0 C-0.9 -0.02 -0.4 -0.25 0.1 -0.25 C0.3 -0.25 0.34 -0.18 0.24 -0.13 C0.6 -0.12 1 -0.01 1.5 0Z"
FAN = (
    "M-0.16 0 L-0.3 -0.1 C-1 -0.4 -1.16 -0.9 -0.86 -1.18 C-0.6 -1.5 -0.3 -1.56 0 -1.56 "
    "C0.3 -1.56 0.6 -1.5 0.86 -1.18 C1.16 -0.9 1 -0.4 0.3 -0.1 L0.16 0Z"
)
RIBS = (
    "M-0.18 -0.12 L-0.98 -1 L-0.88 -1.16Z M-0.12 -0.1 L-0.66 -1.36 L-0.46 -1.48Z M-0.05 -0.1 L-0.2 -1.5 L0 -1.56 "
    "L0.2 -1.5 L0.05 -0.1Z M0.12 -0.1 L0.66 -1.36 L0.46 -1.48Z M0.18 -0.12 L0.98 -1 L0.88 -1.16Z"
)
MARRAM = (
    "M-1.1 -0.9 Q-0.4 -0.5 -0.1 0 Q-0.3 -1 -0.5 -1.5 Q0 -0.8 0.04 0 Q0.1 -1 0.5 -1.6 Q0.3 -0.7 0.16 0 "
    "Q0.5 -0.7 1.2 -0.9 Q0.6 -0.3 0.2 0.1 H-0.2Z"
)
RIPPLE = "M-1 0 Q-0.5 -0.2 0 0 T1 0 Q0.5 -0.06 0 0.1 T-1 0Z"
KEEP = "M-0.6 0 L-0.5 -1 h0.2 v0.14 h0.2 v-0.14 h0.2 v0.14 h0.2 v-0.14 h0.2 L0.6 0Z"


def shell(pic, dice, x, y, size, tone):
    """As tall as a tree: a fan, or a spire of whorls, with grass at its foot."""
    shade, body, light, glint = tone
    x, y = round(x), round(y)
    pic.ellipse(x + size * 0.2, y - size * 0.02, size * 1.05, size * 0.36, "#101c3c", 0, alpha=0.38)
    if dice.random() < 0.6:
        with pic.group(f"translate({x} {y}) rotate({dice.randint(-12, 12)}) scale({size:.0f})"):
            pic.path(FAN, pic.slope(light, body, shade), 0)
            pic.path(RIBS, pic.slope(glint, light, body), 0, alpha=0.5)
    else:
        lean = dice.choice((-0.1, 0.1))
        for rise, wide, top in ((1.58, 0.22, light), (1.28, 0.42, glint), (0.9, 0.64, light), (0.4, 0.88, glint)):
            fill = pic.slope(top, body, shade, angle=(0.1, 0, 0.8, 1))
            pic.ellipse(x + lean * rise * size, y - rise * size, wide * size, wide * size * 0.62, fill, 0)
    for dx in (-0.6, 0.5):
        pic.stamp(MARRAM, "#5c7c94" if dx > 0 else "#3c5878", x + dx * size, y + size * 0.12, size * 0.34)


def stars(pic, dice):
    for x in range(LEFT + 30, RIGHT, 44):
        pic.circle(x + dice.randint(-20, 20), dice.randint(16, 240), dice.uniform(1.6, 3.6), "#f0f4ff", 0, alpha=0.8)


def lighthouse(pic, x, y):
    """A candle, as the name of the place says."""
    with pic.group(f"translate({x} {y}) scale(1.18)"):
        for far, towards in ((LEFT - x, 0), (RIGHT - x, 1)):
            beam = pic.slope((0, "#ffe9a0", 0.5), (1, "#ffe9a0", 0), angle=(1 - towards, 0, towards, 0))
            pic.polygon([(0, -148), (far, -240), (far, -80)], beam, 0)
        pic.path("M-92 4 Q-50 -34 0 -32 Q56 -34 100 4Z", "#34406c", 0)
        pic.path(
            "M-26 -20 L-18 -122 H18 L26 -20 Q0 -12 -26 -20Z", pic.slope("#fffaf0", "#a4a0c8", angle=(0, 0, 1, 0)), 0
        )
        for top, wide in ((-104, 20), (-74, 22), (-44, 25)):
            pic.box(-wide, top, wide * 2, 15, 3, "#e0647c", 0, alpha=0.85)
        pic.circle(0, -146, 74, pic.glow("#ffe08c", 1), 0)
        pic.path("M0 -176 C24 -146 14 -124 0 -124 C-14 -124 -24 -146 0 -176Z", "#fff8c8", 0)


def surf(pic, dice):
    """The last waves run out on the sand, and the wet sand keeps their light."""
    edge, x = ["M", LEFT, 380], LEFT
    while x < RIGHT:
        wide = dice.randint(70, 190)
        edge += ["q", wide / 2, wide * 0.4, wide, 0]
        x += wide
    for dy, color, alpha in ((66, "#a4b8e0", 0.3), (34, "#5c8cc0", 0.5), (16, "#f0f8ff", 0.9), (0, "#4c80b8", 1)):
        with pic.group(f"translate(0 {dy})"):
            pic.path(trace(*edge, "V", 330, "H", LEFT, "Z"), color, 0, alpha=alpha)
    for _ in range(44):
        x, y = dice.randint(LEFT, RIGHT), dice.randint(296, 376)
        pic.stamp(RIPPLE, "#d8ecff", x, y, dice.randint(20, 60), 24, alpha=0.4)
    lighthouse(pic, 780, 352)
    for _ in range(70):
        x, y = dice.randint(LEFT, RIGHT), dice.randint(500, 2400)
        pic.stamp(RIPPLE, dice.choice(("#d8d4e8", "#3c4878")), x, y, dice.randint(50, 110), 34, alpha=0.28)


def tide_pool(pic, dice, x, y):
    pool(pic, dice, x - 8, y, 60, ("#2c6ca0", "#8ce0e8"))
    starfish(pic, x + 38, y + 24, 20)


def starfish(pic, x, y, size):
    pic.ellipse(x + 4, y + 6, size, size * 0.6, "#101c3c", 0, alpha=0.3)
    pic.polygon(star(x, y, 5, size, size * 0.46, 12), "#f08c78", 8, ink="#f08c78")
    pic.polygon(star(x, y, 5, size * 0.7, size * 0.2, 12), "#ffc4a4", 0, alpha=0.8)


def driftwood(pic, dice, x, y):
    pic.ellipse(x + 6, y + 14, 48, 12, "#101c3c", 0, alpha=0.3)
    for color, line, lift in (("#6c5468", 26, 0), ("#c8a898", 13, -6)):
        pic.stroke(trace("M", x - 36, y + 6 + lift, "Q", x - 4, y - 8 + lift, x + 34, y + 4 + lift), color, line)
        pic.stroke(trace("M", x + 4, y - 4 + lift, "Q", x + 20, y - 30, x + 18, y - 44 + lift), color, line * 0.6)


def sandcastle(pic, dice, x, y):
    """Somebody was here by day."""
    sand = pic.slope("#fff0d4", "#d4b4a8", "#9c8498", angle=(0, 0, 1, 0))
    pic.ellipse(x + 10, y + 4, 76, 20, "#101c3c", 0, alpha=0.3)
    for dx, wide, high in ((-40, 34, 50), (40, 34, 50), (0, 46, 76)):
        pic.stamp(KEEP, sand, x + dx, y + 4, wide, high)
    with pic.group(f"translate({x} {y})"):
        pic.path("M-9 4 V-14 A9 9 0 0 1 9 -14 V4Z", "#5c4c70", 0)
        pic.stroke("M0 -64 V-104", "#7c6478", 4)
        pic.path("M0 -104 L28 -94 L0 -84Z", "#f0647c", 0)


def float_lamp(pic, x, y):
    """A fisherman's glass float with a light in it, on a branch of driftwood."""
    pic.ellipse(x, y + 10, 330, 250, pic.glow("#ffc87c", 0.5), 0)
    with pic.group(f"translate({x} {y})"):
        pic.ellipse(8, 2, 34, 10, "#0b1220", 0, alpha=0.45)
        pic.path(
            "M-10 2 C-2 -60 -18 -110 -8 -170 C-4 -194 26 -196 44 -182 L40 -172 C24 -180 10 -178 8 -164 C2 -110 14 -60 12 2Z",
            pic.slope("#d8ccd8", "#6c6484", angle=(0, 0, 1, 0)),
            4,
        )
        pic.stroke("M40 -176 V-150", INK, 4)
        pic.circle(40, -118, 96, pic.glow("#ffe08c", 0.9), 0)
        pic.circle(40, -118, 32, pic.ball("#ffffff", "#ffe38c", "#58c0b8"), 5)
        pic.stroke("M16 -139 Q40 -118 16 -97 M64 -139 Q40 -118 64 -97 M9 -118 H71", "#8c6458", 3)


MOOD = Mood(
    name="Tidewick",
    stages=("tidewick_strand",),
    sky=("#1c2c64", "#5c80c0", "#f4b8b4"),
    ridges=("#4c78b4", "#3c68a4", "#4478b0"),
    floor=("#bcacb8", "#a69cb6", "#7c7ca0", "#384870"),
    patches=("#f0d8c8", "#4c5c94"),
    grass=("#7c98b0", "#5c7898", "#4c6088"),
    flowers=("#fff0e4", "#ffb4b4", "#c8f0f0"),
    trees=(
        ("#4c3c74", "#8c649c", "#d098b8", "#ffd8dc"),
        ("#3c4478", "#6c78ac", "#a8b4d8", "#f0f0ff"),
        ("#5c4870", "#a07c90", "#dcb8a8", "#fff0d8"),
        ("#2c5078", "#4888a4", "#84c4c8", "#d8fff4"),
    ),
    earth=("#e0ccb8", "#ecd8c4", "#ccb8ac", "#a8949c", "#fff4e4", "#e89c94"),
    finds=(tide_pool, sandcastle, driftwood, tide_pool),
    motes="#a4f0ff",
    tree=shell,
    has_bushes=False,
    horizon=SWELL,
    tuft=MARRAM,
    lamp=float_lamp,
    backdrop=stars,
    underfoot=surf,
)


def pebblecrab(pic, frame):
    """A hermit under a striped roof. It has the time."""
    swing = sin(frame * pi / 2)
    skin, house = ("#ffc0a0", "#f0684c", "#94303f"), ("#fffdf2", "#f8e4cc", "#b08c98")
    pic.shadow(108, 186, 76, 15)
    for side in (-1, 1):
        for x, turn in ((30, 0), (54, 1)):
            lift = max(0, swing * side * (-1) ** turn) * 10
            pic.ellipse(104 + side * x, 182 - lift, 13, 9, pic.ball(*skin), 5)

    def claws():
        for side in (-1, 1):
            turn = number(swing * side * 8 + 8)
            with pic.group(f"translate({side * 49} -25) scale({side * 0.86} 0.86) rotate({turn})"):
                pic.path(
                    "M-8 6 C8 -4 6 -18 2 -30 C-2 -50 16 -66 34 -62 L26 -42 L44 -54 C54 -34 40 -12 22 -8 C14 6 4 14 -8 6Z",
                    pic.ball(*skin),
                )

    with stride(pic, 104, 180, swing, 4, 3):
        if pic.is_from_behind:
            claws()
        with pic.group("rotate(16 0 -56)"):
            pic.path("M-11 -146 Q-2 -156 0 -168 Q8 -156 12 -146Z", pic.ball(*house))
            for y, wide, high in ((-140, 20, 14), (-120, 37, 21), (-93, 54, 31), (-55, 70, 50)):
                pic.ellipse(0, y, wide, high, pic.ball(*house))
                for part in (-0.62, -0.1, 0.42):
                    top, foot = (high * (1 - at**2) ** 0.5 - 5 for at in (part, part + 0.2))
                    pic.stroke(
                        trace("M", part * wide, y - top, "Q", (part + 0.3) * wide, y, (part + 0.2) * wide, y + foot),
                        "#2c98a8",
                        wide * 0.2,
                    )
                pic.ellipse(0, y, wide, high, "none")
        with pic.front():
            pic.path(
                "M0 -70 C34 -70 52 -54 52 -32 C52 -8 34 2 0 2 C-34 2 -52 -8 -52 -32 C-52 -54 -34 -70 0 -70Z",
                pic.ball(*skin),
            )
            eyes(pic, 0, -42, 19, 14)
            cheeks(pic, 0, -20, 34, 8, "#ffe0b0")
            pic.stroke("M-9 -18 Q0 -11 9 -18", INK, 5)
            claws()


def barnacle_baron(pic, frame):
    """A walrus of old family. He has worn his coat in the sea for as long."""
    swing = sin(frame * pi / 2)
    skin, coat = ("#e8c0b8", "#a0707c", "#54344c"), ("#6c94d8", "#30509c", "#1c2454")
    hat, crust = ("#8c84b0", "#4c4474", "#2a2048"), ("#fffdf2", "#f0e4d4", "#a898a8")

    def barnacles(*places):
        for x, y, size in places:
            with pic.group(f"translate({x} {y}) scale({size})"):
                pic.path("M-22 9 C-21 -2 -16 -11 -11 -12 H11 C16 -11 21 -2 22 9 Q0 20 -22 9Z", pic.ball(*crust), 6)
                pic.stroke("M-5 -8 L-9 8 M5 -8 L9 8", crust[2], 3)
                pic.ellipse(0, -12, 11, 5, "#4c3c5c", 5)

    pic.shadow(198, 350, 142, 28, 0.42)
    feet(pic, 192, 342, 62, swing, skin, 2.3)
    with stride(pic, 192, 340, swing, 8, 2.5), pic.group("scale(0.96)"):
        for _ in mirrored(pic):
            pic.path("M96 -158 C140 -140 160 -90 150 -40 C140 -20 112 -24 106 -44Z", pic.ball(*coat), 8)
            pic.ellipse(134, -34, 27, 21, pic.ball(*skin), 7)
        pic.path(
            "M-90 -186 C-122 -130 -140 -70 -130 -16 C-76 8 76 8 130 -16 C140 -70 122 -130 90 -186Z", pic.ball(*coat), 8
        )
        with pic.front():
            pic.path(
                "M-44 -150 C-52 -90 -50 -40 -40 -2 Q0 6 40 -2 C50 -40 52 -90 44 -150Z",
                pic.ball("#ffb0a4", "#d85068", "#84284c"),
                7,
            )
            for y in (-54, -24):
                pic.circle(0, y, 8, pic.ball(*BRASS), 5)
            pic.polygon(star(88, -98, 5, 25, 11, 10), pic.ball("#fff0b0", "#f8a858", "#b85840"), 6)
        barnacles((-112, -132, 1.1), (-84, -156, 1.3), (104, -142, 1.3))
        barnacles((-106, -24, 1.2), (-76, -14, 0.8), (102, -28, 1.1))
        if pic.is_from_behind:
            pic.stroke("M0 -90 V-4", coat[2], 7)
            barnacles((-30, -70, 1), (44, -96, 0.8))
        pic.path(
            "M0 -286 C62 -286 94 -246 94 -202 C94 -160 60 -130 0 -130 C-60 -130 -94 -160 -94 -202 C-94 -246 -62 -286 0 -286Z",
            pic.ball(*skin),
            8,
        )
        with pic.front():
            for _ in mirrored(pic):
                pic.path("M14 -160 C12 -120 18 -88 32 -66 C48 -88 52 -124 50 -160Z", pic.slope(*IVORY), 7)
            glare(pic, -218, 40, 20)
            for _ in mirrored(pic):
                pic.path(
                    "M0 -188 C30 -204 74 -190 76 -162 C76 -136 40 -130 0 -150Z",
                    pic.ball("#fff0e0", "#dcb0a4", "#8c6070"),
                    7,
                )
                for x, y in ((30, -170), (50, -166), (38, -154)):
                    pic.circle(x, y, 3.5, "#54344c", 0)
            pic.ellipse(0, -188, 20, 13, pic.ball(*skin), 6)
        if pic.is_from_behind:
            pic.path("M-94 -186 Q0 -132 94 -186 L104 -150 Q0 -92 -104 -150Z", pic.ball(*coat), 8)
        pic.path("M-54 -276 L-48 -326 Q0 -338 48 -326 L54 -276Z", pic.ball(*hat), 8)
        pic.path("M-51 -302 Q0 -290 51 -302 L54 -276 H-54Z", "#f0647c", 6)
        pic.ellipse(0, -270, 86, 14, pic.ball(*hat), 8)
        barnacles((36, -318, 0.8))


FIGURES = {"Pebblecrab": (208, pebblecrab), "BarnacleBaron": (MASTER, barnacle_baron)}
