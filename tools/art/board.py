"""The pieces that lie on the ground of a stage."""

from random import Random

from palette import BRASS, INK, MOSS, STONE, WARM, WOOD
from scenery import uneven
from svg import Picture, blob, polar, ring, rounded, star, trace


def draw_placement(pic):
    """A mossy stump between stones: here a tower can stand."""
    dice = Random(3)
    pic.shadow(134, 156, 112, 82, 0.3)
    for i in range(11):
        x, y = polar(128, 0, 98, i * 360 / 11 + 12)
        pic.path(blob(x, 136 + y * 0.86, uneven(dice, 24, 7), 0.8), pic.ball(*STONE), 5)
    with pic.group("translate(0 146) scale(1 0.86)"):
        pic.path(rounded(ring(128, 0, 12, 82), 20), "#4a2f35", 5)
    with pic.group("translate(0 132) scale(1 0.86)"):
        pic.path(rounded(ring(128, 0, 12, 82), 20), pic.ball("#e8b987", "#b98058", "#7c4c3c", r=0.9), 5)
        for r in (62, 43, 24):
            pic.circle(127, 1, r, "none", 4, ink="#8a5640", alpha=0.55)
        pic.circle(128, 0, 75, "none", 5, ink=pic.rim())
    pic.path("M46 150 C52 122 66 112 78 118 C72 132 84 140 74 156 C66 172 50 170 46 150Z", pic.ball(*MOSS), 4)
    pic.path("M196 176 C204 160 220 166 222 182 C214 196 198 194 196 176Z", pic.ball(*MOSS), 4)


def draw_cell(pic, lit):
    """A hollow carved into the merge tray: its upper left edge lies in the shade."""
    size = pic.width
    if lit:
        pic.box(1, 1, size - 2, size - 2, 40, "#ffd873", 0, alpha=0.4)
    pic.box(9, 9, size - 18, size - 18, 34, "#8a5230" if lit else "#35202c", 5, ink="#ffe9a0" if lit else "#2a1a30")
    pic.box(
        19, 23, size - 34, size - 38, 26, pic.slope("#c08443", "#e8b364") if lit else pic.slope("#563540", "#75503f"), 0
    )
    for y, bend in ((70, -8), (106, 12), (142, -6)):
        pic.stroke(f"M42 {y} Q{size / 2} {y + bend} {size - 38} {y}", "#2a1a30", 4, alpha=0.14)
    pic.stroke(
        f"M{size - 14} 70 L{size - 14} {size - 44} Q{size - 14} {size - 14} {size - 44} {size - 14} L70 {size - 14}",
        pic.slope((0.45, WARM, 0), (1, WARM, 0.75 if lit else 0.4), angle=(0, 0, 1, 1)),  # fades at both ends
        3,
    )


def draw_padlock(pic):
    """Burnt into the tray where a cell is still to come."""
    pic.stroke("M28 46 L28 32 C28 6 68 6 68 32 L68 46", INK, 11)
    body = "M24 42 L72 42 Q84 42 84 54 L84 76 Q84 88 72 88 L24 88 Q12 88 12 76 L12 54 Q12 42 24 42Z"
    keyhole = "M48 52 C58 52 59 64 52 66 L54 78 L42 78 L44 66 C37 64 38 52 48 52Z"
    pic.path(f"{body} {keyhole}", INK, 0, fill_rule="evenodd")


def draw_sell_area(pic, is_open):
    """A basket for what is sold: drop it in, coins come out."""
    pic.shadow(200, 214, 176, 24, 0.4)
    pic.stroke("M96 104 C100 -10 300 -10 304 104", INK, 26)
    pic.stroke("M96 104 C100 -10 300 -10 304 104", pic.slope(*WOOD, angle=(0, 0, 1, 0)), 14)
    if is_open:
        for x, y in ((128, 90), (172, 74), (228, 76), (274, 92), (200, 96)):
            pic.ellipse(x, y, 34, 30, pic.ball(*BRASS), 5)
            pic.ellipse(x, y, 20, 17, "none", 4, ink=BRASS[2], alpha=0.7)
    else:
        pic.path("M40 92 C52 44 120 36 200 36 C280 36 348 44 360 92Z", pic.slope("#d99a5c", "#a4633c"))
        pic.stroke("M92 60 Q200 36 308 60 M66 80 Q200 56 334 80", "#6e3c2e", 5, alpha=0.5)
    pic.path(
        "M34 92 L366 92 L332 204 Q328 218 310 218 L90 218 Q72 218 68 204Z", pic.slope("#d99a5c", "#a4633c", "#6e3c2e")
    )
    for row in range(3):
        for i in range(8):
            x = 66 + i * 36 + (18 if row % 2 else 0) + row * 3
            if x < 334 - row * 10:
                pic.box(x - 14, 120 + row * 30, 28, 18, 7, "#e8b478" if (i + row) % 2 else "#b8784a", 3)
    pic.box(22, 80, 356, 28, 14, pic.slope("#f0c088", "#b87648"))
    pic.box(30, 84, 340, 22, 11, "none", 4, ink=pic.rim())


def draw_selection(pic):
    """Eight petals of lantern light around what can be merged."""
    pic.circle(128, 128, 126, pic.glow("#ffd873", 0.75), 0)
    for i in range(8):
        with pic.group(f"rotate({i * 45} 128 128)"):
            pic.stroke("M96 20 Q128 8 160 20", "#7a4322", 16)
            pic.stroke("M96 20 Q128 8 160 20", "#fff0b0", 9)


def draw_range(pic):
    pic.circle(256, 256, 252, "#ffe9b0", 0, alpha=0.13)
    for i in range(36):
        x1, y1 = polar(256, 256, 250, i * 10)
        x2, y2 = polar(256, 256, 250, i * 10 + 5.5)
        pic.stroke(trace("M", x1, y1, "A", 250, 250, 0, 0, 1, x2, y2), "#fff0c4", 6, alpha=0.9)


def draw_glow(pic):
    """Lantern light, to lay behind things."""
    pic.circle(128, 128, 128, pic.glow("#ffc766", 0.9), 0)


def draw_muzzle(pic):
    """The flash at a cannon's mouth."""
    pic.circle(48, 48, 48, pic.glow("#ffe9a0", 0.9), 0)
    pic.polygon(star(48, 48, 6, 40, 16), pic.ball("#ffffff", "#fffbe0", "#ffc766", 0.5, 0.5), 0)


def draw_health_bar(pic):
    pic.box(0, 0, pic.width, pic.height, pic.height / 2, INK, 0)


def draw_health_fill(pic):
    """White, for the game to colour."""
    pic.box(0, 0, pic.width, pic.height, pic.height / 2, pic.slope("#ffffff", "#ffffff", "#d0d0d0"), 0)


def draw_resistance(pic):
    """A shield beside the health bar in the colour of the damage that its bearer shrugs off."""
    pic.path("M32 4 Q42 11 57 11 Q60 44 32 60 Q4 44 7 11 Q22 11 32 4Z", pic.ball("#ffffff", "#e8e8e8", "#9a9a9a"), 6)
    pic.stroke("M21 32 L43 32", INK, 8)


def draw(art):
    for name, size, picture in (
        ("Placement", (256,), draw_placement),
        ("Cell", (200,), lambda pic: draw_cell(pic, False)),
        ("Cell_Highlighted", (200,), lambda pic: draw_cell(pic, True)),
        ("Padlock", (96,), draw_padlock),
        ("SellArea", (400, 240), lambda pic: draw_sell_area(pic, False)),
        ("SellArea_Open", (400, 240), lambda pic: draw_sell_area(pic, True)),
        ("Selection", (256,), draw_selection),
        ("Range", (512,), draw_range),
        ("Glow", (256,), draw_glow),
        ("Muzzle", (96,), draw_muzzle),
        ("HealthBar", (128, 24), draw_health_bar),
        ("HealthFill", (128, 16), draw_health_fill),
        ("Resistance", (64,), draw_resistance),
    ):
        pic = Picture(*size)
        picture(pic)
        pic.save(art / f"Board/{name}.svg")
