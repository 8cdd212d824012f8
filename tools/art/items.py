"""What a player wins and carries: power-ups, utilities, bags, chests and the badges of rarity."""

import icons
from palette import BRASS, CLASSES, INK, IRON, IVORY, LEAF, STONE, WARM, WOOD
from svg import Picture, blob, number, ring, rounded, star

SIZE = 192
BOLT = "M6 -30 L-18 6 L-2 6 L-8 32 L18 -8 L2 -8Z"
HONEY = ("#fff0a0", "#ffbe3c", "#d07a1c")
GLASS = ("#5f8ca0", "#34587c", "#242c54")


def thunder_nut(pic):
    pic.polygon(star(96, 98, 9, 92, 66), pic.ball("#ffffff", "#bfeaff", "#5fa8f0"), 5)
    pic.path("M46 92 C46 60 146 60 146 92 C146 138 118 158 96 170 C74 158 46 138 46 92Z", pic.ball(*CLASSES["Normal"]))
    pic.box(89, 24, 14, 30, 6, WOOD[1], 5)
    pic.path("M38 88 C36 32 156 32 154 88 C134 98 58 98 38 88Z", pic.ball(*WOOD))
    pic.path(BOLT, "#fffbe0", 4, transform="translate(96 112) scale(1.45)")


def honey_pot(pic):
    pic.path("M56 56 C10 96 24 172 96 172 C168 172 182 96 136 56Z", pic.ball("#ffc09a", "#cf7048", "#7c3832"))
    pic.box(46, 36, 100, 26, 13, pic.barrel("#ffc09a", "#cf7048", "#7c3832"))
    pic.path(
        "M50 44 C56 16 136 16 142 44 C150 60 140 84 128 72 C124 118 100 116 100 78 C90 66 84 98 70 92 C58 84 70 66 54 62Z",
        pic.ball(*HONEY),
        5,
    )
    pic.stroke("M68 38 Q82 30 100 30", "#ffffff", 5, alpha=0.9)
    pic.path(rounded(ring(88, 136, 6, 23), 4), pic.ball(*HONEY), 4)


def firefly(pic, x, y, r):
    pic.circle(x, y, r * 3, pic.glow("#f4ff8a", 0.95), 0)
    for side in (-1, 1):
        pic.ellipse(x + side * r, y - r, r * 0.8, r * 0.5, "#ffffff", 0, alpha=0.8)
    pic.circle(x, y, r, "#fbffc8", 0)


def firefly_jar(pic):
    pic.path(
        "M62 46 C62 62 38 62 38 88 L38 150 Q38 176 64 176 L128 176 Q154 176 154 150 L154 88 C154 62 130 62 130 46Z",
        pic.ball(*GLASS),
    )
    for x, y, r in ((76, 96, 8), (120, 116, 10), (80, 146, 8), (116, 78, 5)):
        firefly(pic, x, y, r)
    pic.stroke("M51 94 L51 144", "#ffffff", 6, alpha=0.6)
    pic.box(54, 20, 84, 30, 10, pic.barrel(*WOOD))


def lantern(pic, light, frame):
    pic.circle(96, 108, 84, pic.glow(light[1], 0.8), 0)
    pic.circle(96, 28, 16, "none", 15)
    pic.circle(96, 28, 16, "none", 6, ink=frame[1])
    pic.path("M60 66 L132 66 L146 140 L124 164 L68 164 L46 140Z", pic.ball(*light, cx=0.5, cy=0.5))
    pic.path("M46 70 L96 34 L146 70Z", pic.slope(*frame))
    pic.box(60, 158, 72, 18, 8, pic.barrel(*frame))


def moon_lantern(pic):
    lantern(pic, ("#c8b4ff", "#8a6ce0", "#4a3498"), STONE)
    pic.path("M106 84 C60 84 60 148 106 146 Q118 144 124 134 C92 138 84 100 106 84Z", "#fffbe0", 4)
    pic.polygon(star(118, 108, 4, 11, 4), "#ffffff", 0)


def stage_lantern(pic):
    lantern(pic, ("#fffbe0", "#ffd667", "#f2903a"), WOOD)
    pic.stroke("M80 72 L74 156 M112 72 L118 156", "#a85a2a", 4)


def vine(pic, cx, cy, r, width, thorns):
    """A ring of bramble."""
    for i in range(thorns):
        with pic.group(f"rotate({number(i * 360 / thorns + r)} {cx} {cy})"):
            reach = width * (1.8 if i % 2 else -1.6)
            pic.polygon([(cx - width * 0.8, cy - r), (cx + 3, cy - r - reach), (cx + width * 0.8, cy - r)], IVORY[1], 3)
    shape = blob(cx, cy, [r * 1.04, r * 0.96] * (thorns // 2))
    pic.path(shape, "none", width + 9)
    pic.path(shape, "none", width, ink=pic.slope(*LEAF))


def blackberry(pic, x, y, r):
    for dx, dy in ((0, 1.5), (-0.8, 0.6), (0.8, 0.6), (-0.9, -0.6), (0.9, -0.6), (0, -1), (0, 0.1)):
        pic.circle(x + dx * r, y + dy * r, r * 0.8, pic.ball("#e0a0f0", "#8a3ca8", "#40205c"), 3.5)


def bramble_patch(pic):
    vine(pic, 96, 96, 62, 16, 14)
    blackberry(pic, 96, 92, 19)


def seed_tuft(pic, x, y, angle, length):
    with pic.group(f"translate({number(x)} {number(y)}) rotate({number(angle)})"):
        pic.stroke(
            f"M0 0 L0 {-length} M-9 {-length - 8} L0 {-length} L9 {-length - 8} M0 {-length} L0 {-length - 12}",
            "#ffffff",
            3.5,
        )


def dandelion_clock(pic):
    for color, line in ((INK, 19), (LEAF[1], 9)):
        pic.stroke("M96 130 Q98 164 80 180", color, line)
    pic.path(blob(96, 84, [74, 66] * 10), pic.ball("#e8f8ff", "#9cd0e8", "#5c88c0"))
    for i in range(12):
        seed_tuft(pic, 96, 84, i * 30, 50)
    pic.circle(96, 84, 33, pic.ball(*IVORY), 5)
    pic.stroke("M96 62 L96 84 L80 94", INK, 7)


def shelf(pic):
    pic.box(22, 22, 148, 148, 26, pic.slope(*WOOD))
    for x, y in ((36, 36), (102, 36), (36, 102)):
        pic.box(x, y, 54, 54, 14, pic.slope("#35202c", "#75503f"), 4)
    pic.box(102, 102, 54, 54, 14, pic.slope("#c08443", "#ffe9a0"), 4)
    icons.sign(pic, "M129 110 L129 148 M110 129 L148 129", 11, "#c9f07a")


def belt(pic):
    pic.box(10, 68, 172, 56, 14, pic.slope(*WOOD))
    pic.stroke("M20 80 L172 80 M20 112 L172 112", WARM, 3, stroke_dasharray="6 9", alpha=0.7)
    pic.box(54, 50, 76, 92, 20, "none", 26)
    pic.box(54, 50, 76, 92, 20, "none", 14, ink=pic.slope(*BRASS))
    pic.box(84, 89, 60, 14, 7, pic.slope(*BRASS), 5)


def seed(pic):
    pic.circle(96, 116, 76, pic.glow("#ffd873", 0.8), 0)
    pic.path("M96 70 C80 30 46 22 28 34 C36 66 66 78 96 70Z", pic.ball(*LEAF), 5)
    pic.path("M96 70 C104 24 142 10 166 22 C160 60 128 78 96 70Z", pic.ball(*LEAF), 5)
    pic.path("M96 62 C130 86 146 110 144 134 C140 186 52 186 48 134 C46 110 62 86 96 62Z", pic.ball(*BRASS))
    pic.stroke("M76 132 L96 114 L116 132 M76 154 L96 136 L116 154", BRASS[2], 8)


def experience(pic):
    pic.path(rounded(star(96, 96, 8, 88, 66), 10), pic.ball("#d8fff0", "#4fc8b4", "#20687c"))
    pic.circle(96, 96, 52, "#20687c", 0, alpha=0.5)
    pic.path(rounded(star(96, 96, 4, 54, 19), 4), pic.ball("#ffffff", "#fffbe0", "#ffd255"), 5)


def bag(cloth, sign):
    def draw_bag(pic):
        pic.path("M74 58 L56 20 Q78 30 96 16 Q114 30 136 20 L118 58Z", pic.slope(*cloth))
        pic.path("M74 54 C14 92 8 178 96 178 C184 178 178 92 118 54Z", pic.ball(*cloth))
        pic.stroke("M40 122 C42 100 54 84 68 74", WARM, 6, alpha=0.7)
        pic.box(66, 48, 60, 16, 8, pic.barrel(*BRASS), 5)
        with pic.group("translate(55 79) scale(0.88)"):
            sign(pic)

    return draw_bag


ITEMS = {
    "ThunderNut": thunder_nut,
    "HoneyPot": honey_pot,
    "FireflyJar": firefly_jar,
    "MoonLantern": moon_lantern,
    "BramblePatch": bramble_patch,
    "DandelionClock": dandelion_clock,
    "Shelf": shelf,
    "Belt": belt,
    "Seed": seed,
    "Experience": experience,
    "Lantern": stage_lantern,
    "Bag_Coins": bag(icons.RED, icons.coin),
    "Bag_MergeLevel": bag(
        icons.PURPLE, lambda pic: icons.sign(pic, "M22 48 L48 24 L74 48 M22 78 L48 54 L74 78", 12, "#c9f07a")
    ),
    "Bag_UpgradeCurrency": bag(("#b8ecf4", "#4d9fc4", "#2a5f8c"), icons.hammer),
}

CHESTS = {  # boards, fittings, the stone in the lock
    "Wooden": (WOOD, IRON, None),
    "Silver": (("#8fb8d8", "#4f78a8", "#2e4270"), ("#ffffff", "#c4cee0", "#78829e"), None),
    "Gold": (("#f08a70", "#b8403f", "#6c2038"), BRASS, CLASSES["Poison"]),
    "Platinum": (("#6fd0c0", "#2c8a8c", "#1c4a60"), ("#ffffff", "#f0e8f4", "#a498bc"), CLASSES["AntiAir"]),
    "Diamond": (("#c8a0f8", "#7a48c8", "#3c2478"), ("#ffffff", "#a4ecfa", "#4a9cd8"), CLASSES["Freeze"]),
}


def draw_chest(pic, boards, fittings, stone, is_open):
    pic.shadow(162, 284, 138, 22)
    if is_open:
        pic.path("M44 172 L30 70 C30 30 290 30 290 70 L276 172Z", pic.slope(*fittings), 8)
        pic.path("M64 168 L54 78 C70 52 250 52 266 78 L256 168Z", pic.slope(boards[2], "#2b1420"), 5)
        pic.ellipse(160, 150, 150, 130, pic.glow("#ffe9a0", 1), 0)
        for x, y in ((82, 168), (236, 168), (118, 156), (200, 154), (160, 146), (142, 172), (184, 174)):
            pic.ellipse(x, y, 26, 21, pic.ball(*BRASS), 5)
        for x, y, r in ((96, 104, 16), (218, 88, 21), (158, 72, 12)):
            pic.polygon(star(x, y, 4, r, r * 0.3), "#ffffff", 0)
    else:
        pic.path("M36 176 C30 96 70 72 160 72 C250 72 290 96 284 176Z", pic.ball(*boards, r=0.9), 8)
        pic.stroke("M46 134 Q160 122 274 134 M70 98 Q160 90 250 98", boards[2], 4, alpha=0.6)
        pic.stroke("M112 86 Q150 81 190 84", WARM, 6, alpha=0.7)
    pic.path("M38 174 L282 174 L272 272 Q271 282 260 282 L60 282 Q49 282 48 272Z", pic.slope(*boards[1:]), 8)
    pic.stroke("M46 220 L274 220 M50 252 L270 252", INK, 4, alpha=0.35)
    for x in (66, 224):
        top = 174 if is_open else 80
        pic.box(x, top, 30, 284 - top, 9, pic.barrel(*fittings), 6)
        for y in range(top + 26, 276, 36):
            pic.circle(x + 15, y, 4, fittings[2], 0)
    pic.box(28, 164, 264, 26, 11, pic.slope(*fittings), 7)
    pic.path("M130 158 L190 158 L190 204 Q184 226 160 234 Q136 226 130 204Z", pic.ball(*fittings), 7)
    if stone:
        pic.polygon(ring(160, 193, 6, 21), pic.ball(*stone), 5)
        pic.polygon(star(153, 186, 4, 10, 3), "#ffffff", 0)
    else:
        pic.path("M160 178 C174 178 174 194 165 197 L168 213 L152 213 L155 197 C146 194 146 178 160 178Z", INK, 0)


RARITIES = {  # told apart by outline as well as by colour
    "Common": (STONE, ring(48, 48, 12, 38)),
    "Rare": (("#c8f0ff", "#4da8e8", "#2a5aa8"), ring(48, 48, 4, 46)),
    "Epic": (icons.PURPLE, ring(48, 48, 6, 44)),
    "Legendary": (("#fffbe0", "#ffc23c", "#d8641c"), star(48, 51, 5, 48, 27)),
}


def draw(art):
    for name, item in ITEMS.items():
        pic = Picture(SIZE)
        item(pic)
        pic.save(art / f"Items/{name}.svg")
    for name, materials in CHESTS.items():
        for state in ("", "_Open"):
            pic = Picture(320)
            draw_chest(pic, *materials, is_open=bool(state))
            pic.save(art / f"Chests/{name}{state}.svg")
    for name, (colors, corners) in RARITIES.items():
        pic = Picture(96)
        pic.path(rounded(corners, 6), pic.ball(*colors), 5)
        pic.polygon([(48 + (x - 48) * 0.55, 48 + (y - 48) * 0.55) for x, y in corners], "#ffffff", 0, alpha=0.4)
        pic.save(art.parent / f"UI/Icons/RarityBadges/{name}.svg")
