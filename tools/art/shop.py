"""What the shop shows: packs of gems and hammers, bundles, the piggy bank and the club's crest."""

import hud_icons
import icons
import items
from palette import BRASS, CLASSES, INK, IRON, LEAF, PAPER, WARM, WOOD
from svg import Picture, number, star

SIZE = 320
PINK = ("#ffe0e4", "#f79cb0", "#b8527c")
TEAL = ("#b8ecf4", "#4d9fc4", "#2a5f8c")


def place(pic, thing, x, y, scale, turn=0, size=96):
    """Another picture, with its middle at x, y."""
    with pic.group(f"translate({x} {y}) rotate({turn}) scale({scale}) translate({number(-size / 2)} {number(-size / 2)})"):
        thing(pic)


def sparkles(pic, *spots):
    for x, y, r in spots:
        pic.polygon(star(x, y, 4, r, r * 0.3), "#ffffff", 0)


def heap(pic, thing, top, rows, scale=0.8):
    """Rows of things, the hindmost first."""
    for row, count in enumerate(rows):
        for i in range(count):
            x = 160 + (i - (count - 1) / 2) * 62 * scale
            place(pic, thing, round(x), round(top + row * 36 * scale), scale, (i * 37 + row * 53) % 50 - 25)


def bowl(pic):
    pic.path("M44 184 C48 262 100 284 160 284 C220 284 272 262 276 184Z", pic.ball(*WOOD), 8)
    pic.stroke("M72 230 Q160 262 248 230", WOOD[2], 4, alpha=0.6)
    pic.box(34, 170, 252, 28, 14, pic.slope(*WOOD), 7)


def sack(pic, cloth):
    pic.path("M86 140 C20 190 26 288 160 288 C294 288 300 190 234 140Z", pic.ball(*cloth), 8)
    pic.stroke("M72 232 C70 206 80 186 96 172", WARM, 7, alpha=0.7)
    pic.box(68, 126, 184, 34, 17, pic.slope(*cloth), 7)


def barrel(pic):
    pic.path("M72 124 C50 180 50 236 78 290 L242 290 C270 236 270 180 248 124Z", pic.barrel(*WOOD), 8)
    pic.stroke("M118 128 Q106 210 120 288 M160 128 L160 288 M202 128 Q214 210 200 288", WOOD[2], 4, alpha=0.6)
    for y in (146, 244):
        pic.box(54, y, 212, 20, 9, pic.barrel(*BRASS), 6)


def crate(pic):
    pic.box(44, 166, 232, 120, 12, pic.slope(*WOOD), 8)
    pic.stroke("M48 206 L272 206 M48 246 L272 246", WOOD[2], 4, alpha=0.7)
    for x in (44, 244):
        pic.box(x, 160, 32, 128, 9, pic.barrel(*IRON), 6)


def cart(pic):
    pic.path("M26 154 L294 154 L266 258 L54 258Z", pic.slope(*IRON), 8)
    pic.box(16, 142, 288, 26, 12, pic.slope(*BRASS), 7)
    for x in (96, 224):
        pic.circle(x, 258, 34, pic.ball(*WOOD), 7)
        pic.circle(x, 258, 11, pic.ball(*BRASS), 5)


def chest(name, is_open=False):
    return lambda pic: items.draw_chest(pic, *items.CHESTS[name], is_open=is_open)


def few(thing):
    def draw_few(pic):
        pic.shadow(160, 262, 110, 18)
        for x, y, scale, turn in ((96, 196, 1.15, -20), (226, 198, 1.1, 22), (160, 170, 1.8, 0)):
            place(pic, thing, x, y, scale, turn)
        sparkles(pic, (244, 104, 18), (74, 118, 12))

    return draw_few


def filled(vessel, thing, top, rows, scale=0.8):
    def draw_filled(pic):
        pic.shadow(160, 286, 128, 18)
        heap(pic, thing, top, rows, scale)
        vessel(pic)
        sparkles(pic, (258, top - 10, 18), (62, top + 4, 13))

    return draw_filled


def gem_chest(pic):
    chest("Diamond", True)(pic)
    for x, y, turn in ((160, 84, 0), (116, 108, -18), (204, 108, 20), (80, 136, -28), (240, 136, 26), (136, 134, 8), (186, 134, -10)):
        place(pic, icons.gem, x, y, 0.72, turn)
    for x, turn in ((44, -20), (276, 24)):
        place(pic, icons.gem, x, 270, 0.8, turn)


def bundle(chest_name, behind):
    def draw_bundle(pic):
        place(pic, behind, 232, 84, 0.82, 14, items.SIZE)
        place(pic, icons.hammer, 74, 96, 1.4, -62)
        place(pic, chest(chest_name), 160, 170, 0.84, 0, 320)
        for x, y, scale, turn in ((50, 262, 0.85, -16), (102, 280, 0.62, 12), (268, 268, 0.75, 18)):
            place(pic, icons.gem, x, y, scale, turn)
        sparkles(pic, (150, 50, 18), (296, 176, 12))

    return draw_bundle


def piggy_bank(pic):
    pic.shadow(160, 288, 116, 16)
    place(pic, icons.gem, 176, 62, 0.95, 12)
    for color, line in ((INK, 19), (PINK[1], 8)):
        pic.stroke("M274 180 C312 182 310 140 292 148 C280 156 298 170 308 160", color, line)
    for x in (92, 200):
        pic.box(x, 236, 46, 54, 16, pic.barrel(*PINK), 7)
    pic.ellipse(164, 184, 118, 88, pic.ball(*PINK), 8)
    pic.path("M84 132 Q70 92 82 78 Q118 84 136 116Z", pic.slope(*PINK), 7)
    pic.box(146, 108, 66, 14, 7, INK, 0)
    pic.ellipse(52, 196, 30, 34, pic.ball(*PINK), 7)
    for x in (43, 61):
        pic.ellipse(x, 196, 4, 9, INK, 0)
    pic.circle(104, 166, 11, INK, 0)
    pic.circle(100, 162, 4, "#ffffff", 0)
    pic.ellipse(120, 204, 18, 11, PINK[2], 0, alpha=0.4)
    pic.path("M190 226 C180 186 208 162 246 164 C250 204 228 228 190 226Z", pic.ball(*LEAF), 5)
    pic.stroke("M184 232 L228 184", LEAF[2], 4)


def gift_box(pic):
    pic.shadow(160, 288, 118, 16)
    for side in (-1, 1):
        with pic.group(f"translate(160 104) scale({side} 1)"):
            pic.path("M0 0 C20 -84 104 -84 88 -28 C80 -4 40 0 0 0Z", pic.ball(*BRASS), 7)
            pic.path("M16 -8 C30 -46 68 -52 62 -28 C56 -14 36 -10 16 -8Z", BRASS[2], 0)
    pic.box(62, 148, 196, 140, 14, pic.ball(*icons.RED), 8)
    pic.box(44, 104, 232, 56, 14, pic.slope(*icons.RED), 8)
    pic.box(136, 104, 48, 184, 6, pic.barrel(*BRASS), 6)
    pic.ellipse(160, 98, 26, 20, pic.ball(*BRASS), 6)
    sparkles(pic, (288, 70, 18), (30, 196, 13))


def trail(pic):
    """Gifts wait along a path, one behind the other."""
    pic.shadow(160, 286, 136, 18)
    pic.path("M14 248 C14 122 84 40 164 40 C246 40 306 134 306 248 C306 292 14 292 14 248Z", pic.ball(*LEAF), 8)
    pic.path(
        "M150 277 C160 226 70 214 70 164 C70 112 176 124 150 41 L184 42 C206 136 128 136 128 166 C128 200 252 206 246 272 "
        "Q196 280 150 277Z",
        pic.slope(*PAPER),
        6,
    )
    for x, y, scale, turn in ((206, 110, 0.85, 6), (86, 226, 1.2, -6)):
        place(pic, hud_icons.gift, x, y, scale, turn)
    sparkles(pic, (284, 70, 16), (34, 110, 12))


def club(pic):
    for side in (-1, 1):
        for i in range(5):
            with pic.group(f"translate(160 170) scale({side} 1) rotate({62 + i * 23}) translate(0 -112) rotate(-48)"):
                pic.path("M0 12 C-24 -6 -16 -36 0 -50 C16 -36 24 -6 0 12Z", pic.ball(*LEAF), 5)
    pic.circle(160, 172, 110, pic.ball(*BRASS), 8)
    pic.circle(160, 172, 90, pic.ball(*reversed(CLASSES["LongRange"][1:]), "#3a2350", cx=0.5, cy=0.5), 6)
    place(pic, items.stage_lantern, 160, 172, 0.9, 0, items.SIZE)
    pic.path("M112 78 L100 24 L136 46 L160 10 L184 46 L220 24 L208 78Z", pic.slope(*BRASS), 7)
    pic.circle(160, 56, 10, pic.ball(*icons.RED), 4)


PICTURES = {
    "Gems_1": few(icons.gem),
    "Gems_2": filled(bowl, icons.gem, 122, (2, 3), 1.05),
    "Gems_3": filled(lambda pic: sack(pic, icons.RED), icons.gem, 74, (2, 3), 0.92),
    "Gems_4": filled(barrel, icons.gem, 52, (2, 3, 4), 0.76),
    "Gems_5": filled(cart, icons.gem, 46, (2, 3, 4, 5), 0.8),
    "Gems_6": gem_chest,
    "Hammers_1": few(icons.hammer),
    "Hammers_2": filled(lambda pic: sack(pic, TEAL), icons.hammer, 84, (2, 3), 1.05),
    "Hammers_3": filled(crate, icons.hammer, 80, (2, 3, 4), 1),
    "StarterBundle": bundle("Gold", items.stage_lantern),
    "HarvestBundle": bundle("Platinum", items.honey_pot),
    "MoonBundle": bundle("Diamond", items.moon_lantern),
    "PedlarBundle": bundle("Silver", items.firefly_jar),
    "PiggyBank": piggy_bank,
    "GiftBox": gift_box,
    "Trail": trail,
    "Club": club,
}


def draw(art):
    for name, thing in PICTURES.items():
        pic = Picture(SIZE)
        thing(pic)
        pic.save(art / f"Shop/{name}.svg")
