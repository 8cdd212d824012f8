"""Who the players are, all 256 wide: round avatars of the forest's folk, and the teams' emblems on shields."""

from icons import CREAM, PURPLE, RED, sign
from palette import BRASS, INK, IVORY, LEAF, PAPER, STONE, WARM, WOOD
from svg import Picture, blob, polar, rounded, star

SKY = ("#c4ecf7", "#6db7d8", "#3a78a6")
NIGHT = ("#7b7fd0", "#46448f", "#2a2658")
MEADOW = ("#e2f0a8", "#93c264", "#4f8550")
SUNSET = ("#ffe9b0", "#f7b765", "#c9733a")
ROSE = ("#ffdbe4", "#ee9bb0", "#b05a82")
POND = ("#c2f2e0", "#5fbfae", "#2f7a7e")
RUST = ("#ffc078", "#ef7f32", "#b04a22")
BLUSH = "#f59aa0"


def both_sides(pic):
    """What the loop draws on the left comes mirrored on the right."""
    yield
    with pic.group("translate(256 0) scale(-1 1)"):
        yield


def eyes(pic, apart, y, r=10):
    for x in (128 - apart, 128 + apart):
        pic.ellipse(x, y, r, r * 1.2, INK, 0)
        pic.circle(x - r * 0.3, y - r * 0.45, r * 0.36, "#ffffff", 0)


def shoulders(pic, colors):
    pic.path("M52 228 C60 168 196 168 204 228 A126 126 0 0 1 52 228Z", pic.slope(*colors))


def muzzle(pic, y, color=INK):
    pic.stroke(f"M128 {y} v12 M114 {y + 15} q8 6 14 -3 q6 9 14 3", INK, 4)
    pic.ellipse(128, y, 12, 9, color, 4)


def cheeks(pic, apart, y):
    for x in (128 - apart, 128 + apart):
        pic.ellipse(x, y, 12, 8, BLUSH, 0, alpha=0.8)


def anon(pic):
    shoulders(pic, LEAF[1:])
    pic.path("M140 26 C178 54 204 104 198 150 C192 210 64 210 58 150 C52 96 92 46 140 26Z", pic.ball(*LEAF))
    pic.path("M128 84 C160 96 176 124 172 150 C166 188 90 188 84 150 C80 124 96 96 128 84Z", INK, 0)
    for x in (109, 147):
        pic.circle(x, 140, 22, pic.glow(WARM), 0)
        pic.ellipse(x, 140, 7, 10, WARM, 0)
    pic.circle(128, 206, 12, pic.ball(*BRASS), 5)


def custom(pic):
    shoulders(pic, STONE[:2])
    pic.circle(128, 118, 56, pic.slope(*STONE[:2]))


def owl(pic):
    shoulders(pic, WOOD[1:])
    pic.path(
        "M56 52 Q84 56 96 66 Q128 56 160 66 Q172 56 200 52 Q204 78 196 94 C226 160 186 204 128 204 "
        "C70 204 30 160 60 94 Q52 78 56 52Z",
        pic.ball(*WOOD),
    )
    for x in (94, 162):
        pic.circle(x, 128, 36, pic.ball(*IVORY), 5)
        pic.circle(x, 128, 22, BRASS[1], 4)
    eyes(pic, 34, 128, 13)
    pic.path(rounded([(114, 148), (128, 138), (142, 148), (128, 178)], 5), pic.slope(*BRASS), 5)


def fox(pic):
    shoulders(pic, RUST[1:])
    for _ in both_sides(pic):
        pic.path("M58 116 Q48 70 64 38 Q102 52 116 84Z", pic.slope(*RUST))
        pic.path("M72 96 Q66 76 72 58 Q90 68 98 82Z", WOOD[2], 0)
    head = "M128 72 C180 72 196 108 218 148 Q176 198 128 204 Q80 198 38 148 C60 108 76 72 128 72Z"
    pic.path(head, pic.ball(*RUST), 0)
    pic.path("M38 148 Q100 132 128 176 Q156 132 218 148 Q176 198 128 204 Q80 198 38 148Z", CREAM, 0)
    pic.stroke(head, INK)
    eyes(pic, 32, 130)
    muzzle(pic, 170)


def badger(pic):
    shoulders(pic, STONE[1:])
    for x in (72, 184):
        pic.circle(x, 80, 22, "#ffffff")
        pic.circle(x, 82, 12, STONE[2], 0)
    head = "M128 62 C186 62 208 112 204 148 C198 186 160 206 128 206 C96 206 58 186 52 148 C48 112 70 62 128 62Z"
    pic.path(head, pic.ball("#ffffff", "#f1edf4", STONE[0]), 0)
    for _ in both_sides(pic):
        pic.path("M108 65 Q88 69 76 83 C66 124 84 164 108 174 C118 140 116 100 108 65Z", "#453a5c", 0)
        pic.ellipse(96, 132, 13, 15, "#ffffff", 0)
    pic.stroke(head, INK)
    eyes(pic, 31, 133, 9)
    muzzle(pic, 174)


def hedgehog(pic):
    shoulders(pic, PAPER[1:])
    pic.path(rounded(star(128, 122, 16, 104, 78), 5), pic.ball(WOOD[1], WOOD[2], "#452530"))
    for x in (78, 178):
        pic.circle(x, 102, 15, PAPER[1], 5)
    pic.path("M128 104 C150 70 196 100 192 148 C188 216 68 216 64 148 C60 100 106 70 128 104Z", pic.ball(*PAPER))
    eyes(pic, 27, 138)
    cheeks(pic, 44, 163)
    muzzle(pic, 163)


def toad(pic):
    shoulders(pic, LEAF[1:])
    pic.path(
        "M56 110 C40 50 116 44 118 88 L138 88 C140 44 216 50 200 110 C240 170 190 204 128 204 C66 204 16 170 56 110Z",
        pic.ball(*LEAF),
    )
    for x in (86, 170):
        pic.circle(x, 94, 21, "#fff3b8", 4)
    eyes(pic, 41, 95, 11)
    for x, y, r in ((120, 130, 3), (136, 130, 3), (186, 132, 6), (66, 134, 5), (198, 146, 4)):
        pic.circle(x, y, r, LEAF[2], 0)
    cheeks(pic, 62, 168)
    pic.stroke("M78 154 Q128 192 178 154", INK)


def moth(pic):
    for _ in both_sides(pic):
        pic.path("M110 190 C50 226 4 170 20 112 C60 106 96 140 110 190Z", pic.ball(*PURPLE))
        pic.circle(44, 156, 12, WARM, 4)
        pic.path("M108 88 C72 84 60 56 68 34 C96 34 114 58 108 88Z", pic.slope(*BRASS), 5)
        pic.stroke("M112 96 L78 48", INK, 4)
    shoulders(pic, IVORY[1:])
    pic.path(blob(128, 144, [68, 59] * 11), pic.ball(*IVORY))
    eyes(pic, 27, 140, 15)
    cheeks(pic, 40, 168)
    pic.stroke("M118 170 q10 10 20 0", INK, 4)


def mouse(pic):
    fur = ("#efe6ea", "#bdb0c0", "#857898")
    shoulders(pic, RED[1:])
    for x in (72, 184):
        pic.circle(x, 88, 42, pic.ball(*fur))
        pic.circle(x, 90, 26, BLUSH, 0)
    pic.path("M128 88 C176 88 194 128 190 156 C184 190 150 206 128 206 C106 206 72 190 66 156 C62 128 80 88 128 88Z", pic.ball(*fur))
    eyes(pic, 26, 142)
    for _ in both_sides(pic):
        pic.stroke("M94 168 L46 160 M94 178 L52 186", INK, 3)
    muzzle(pic, 170, BLUSH)


def deer(pic):
    fur = ("#f2c890", "#cf9256", "#93582f")
    shoulders(pic, fur[1:])
    for _ in both_sides(pic):
        sign(pic, "M108 88 Q86 66 90 32 M92 62 Q72 60 64 46 M90 54 Q104 48 108 34", 9)
        pic.path("M84 128 Q44 132 30 96 Q70 84 92 106Z", pic.slope(*fur))
        pic.path("M74 118 Q56 118 48 104 Q66 102 78 110Z", BLUSH, 0)
    pic.path("M128 76 C172 76 186 112 182 142 C176 182 156 210 128 210 C100 210 80 182 74 142 C70 112 84 76 128 76Z", pic.ball(*fur))
    pic.ellipse(128, 182, 27, 23, CREAM, 0)
    for x, y in ((128, 96), (114, 106), (142, 106)):
        pic.circle(x, y, 5, CREAM, 0)
    eyes(pic, 28, 140)
    muzzle(pic, 174)


def acorn(pic):
    pic.path("M86 112 C80 160 106 182 128 196 C150 182 176 160 170 112Z", pic.ball(*SUNSET))
    sign(pic, "M128 78 Q128 62 140 56", 8, WOOD[1])
    pic.path("M72 116 C68 58 188 58 184 116 Q128 132 72 116Z", pic.ball(*WOOD))
    pic.stroke("M96 88 l18 24 M122 82 l22 30 M150 84 l18 22", WOOD[2], 4)


def lantern(pic):
    pic.circle(128, 132, 84, pic.glow(WARM), 0)
    sign(pic, "M112 76 C106 42 150 42 144 76", 6, BRASS[1])
    pic.path("M92 96 L164 96 L156 174 L100 174Z", pic.ball("#ffffff", "#ffe07a", "#f3a73a", 0.5, 0.6))
    pic.path("M128 112 C146 134 144 158 128 158 C112 158 110 134 128 112Z", pic.slope(RUST[0], RED[1]), 4)
    pic.path(rounded([(80, 100), (112, 70), (144, 70), (176, 100)], 6), pic.slope(*BRASS))
    pic.box(92, 170, 72, 18, 7, pic.slope(*BRASS))


def mushroom(pic):
    pic.path("M110 120 Q108 160 100 184 Q128 198 156 184 Q148 160 146 120Z", pic.barrel(*IVORY))
    pic.path("M60 126 C62 38 194 38 196 126 Q128 148 60 126Z", pic.ball(*RED))
    for x, y, r in ((96, 102, 12), (134, 82, 9), (160, 112, 11), (126, 118, 6)):
        pic.circle(x, y, r, CREAM, 0)


def oak(pic):
    pic.path("M116 130 Q118 174 100 192 L156 192 Q138 174 140 130Z", pic.barrel(*WOOD))
    pic.path(blob(128, 106, [70, 57] * 8, 0.78), pic.ball(*LEAF))
    for x, y in ((98, 112), (134, 86), (154, 122)):
        pic.ellipse(x, y, 7, 9, BRASS[1], 4)


def moon(pic):
    pic.path("M134 58 A66 66 0 1 0 190 152 A55 55 0 0 1 134 58Z", pic.ball("#fffdf2", WARM, BRASS[1]))
    pic.path(rounded(star(166, 98, 5, 24, 11), 3), CREAM, 4)


def fern(pic):
    with pic.group("rotate(14 128 128)"):
        for y, length in ((172, 58), (146, 54), (121, 44), (98, 32)):
            for _ in both_sides(pic):
                x, tip = polar(128, y, length * 1.1, -62)
                pic.path(f"M128 {y} Q{x + 8:.0f} {y + 8} {x:.0f} {tip:.0f} Q116 {tip - 4:.0f} 128 {y}Z", pic.slope(*LEAF), 5)
        pic.path("M128 92 Q108 70 128 48 Q148 70 128 92Z", pic.slope(*LEAF), 5)
        sign(pic, "M128 90 V196", 4, LEAF[1])


def antlers(pic):
    for _ in both_sides(pic):
        sign(pic, "M120 172 C84 150 72 112 86 66 M92 146 Q66 140 60 116 M84 120 Q108 108 110 84", 13)
    pic.circle(128, 176, 18, pic.ball(*BRASS))


def shield(pic):
    pic.circle(128, 124, 66, pic.ball(*WOOD))
    pic.stroke("M104 66 V182 M152 66 V182", WOOD[2], 4)
    pic.circle(128, 124, 58, "none", 10, ink=STONE[0])
    for turn in range(0, 360, 45):
        pic.circle(*polar(128, 124, 58, turn), 3.5, INK, 0)
    pic.circle(128, 124, 24, pic.ball(*BRASS))


# Each with the colours behind it. Custom stands in until a fetched picture is there.
AVATARS = {
    anon: SUNSET,
    custom: PAPER,
    owl: NIGHT,
    fox: MEADOW,
    badger: SUNSET,
    hedgehog: SKY,
    toad: ROSE,
    moth: NIGHT,
    mouse: POND,
    deer: MEADOW,
}
EMBLEMS = {
    acorn: MEADOW,
    lantern: PURPLE,
    mushroom: POND,
    oak: SKY,
    moon: NIGHT,
    fern: SUNSET,
    antlers: RED,
    shield: ROSE,
}
BANNER = "M128 10 Q176 32 226 28 C234 140 204 208 128 248 C52 208 22 140 30 28 Q80 32 128 10Z"


def camera(pic):
    pic.path(rounded([(30, 28), (36, 14), (60, 14), (66, 28)], 4), CREAM, 5)
    pic.box(8, 26, 80, 56, 12, pic.slope(*IVORY), 5)
    pic.circle(48, 54, 18, pic.ball(*SKY), 5)


def folder(pic):
    pic.path(rounded([(8, 16), (40, 16), (48, 26), (88, 26), (88, 80), (8, 80)], 7), BRASS[2], 5)
    pic.box(8, 36, 80, 44, 7, pic.slope(*BRASS[:2]), 5)


def lens(pic):
    sign(pic, "M60 60 L82 82", 11, WOOD[0])
    pic.circle(40, 40, 30, CREAM, 5)
    pic.circle(40, 40, 19, pic.ball(*SKY), 4)


def crown(pic):
    corners = [(16, 80), (6, 26), (32, 46), (48, 12), (64, 46), (90, 26), (80, 80)]
    pic.path(rounded(corners, 5), pic.ball(*BRASS), 5)
    pic.circle(48, 62, 8, RED[1], 4)


def quill(pic):
    pic.path("M26 68 C24 34 52 10 88 8 C86 44 62 70 26 68Z", pic.slope(*IVORY), 5)
    pic.stroke("M10 88 Q34 54 64 32", INK, 5)


def draw(art):
    for folk, colors in AVATARS.items():
        pic = Picture(256)
        pic.circle(128, 128, 126, pic.ball(*colors), 0)
        folk(pic)
        pic.save(art.parent / f"AvatarIcons/Avatar_{folk.__name__.title()}.svg")
    for charge, colors in EMBLEMS.items():
        pic = Picture(256)
        pic.path(BANNER, pic.ball(*BRASS), 8)
        with pic.group("translate(17 16) scale(0.867)"):
            pic.path(BANNER, pic.ball(*colors), 5)
        charge(pic)
        pic.save(art.parent / f"UI/TeamEmblems/{charge.__name__.title()}.svg")
    for icon in (camera, folder, lens, crown, quill):
        pic = Picture(96)
        icon(pic)
        pic.save(art / f"Icons/{icon.__name__.title()}.svg")
