"""What only developers see: the sign of their panel, and the tiles from which the stage editor paints a ground."""

from random import Random

from icons import LINE
from places import hollow
from scenery import TUFT, bush, mushroom, stone
from svg import Picture

TILE = 150


def wrench(pic):
    with pic.group("rotate(42 48 48)"):
        pic.path(
            "M39 3 L39 24 L57 24 L57 3 A25 25 0 0 1 58 48 L58 86 A10 10 0 0 1 38 86 L38 48 A25 25 0 0 1 39 3Z",
            pic.slope("#ffffff", "#b9c4d8", "#66708e", angle=(0, 0, 1, 0)),
            LINE,
        )
        pic.circle(48, 84, 3.5, "#66708e", 0)


def grass(pic, dice, ground=hollow.MOOD.floor[0], blades="#5a8a76"):
    pic.box(0, 0, TILE, TILE, 0, ground, 0)
    for x, y in ((36, 52), (112, 120)):
        pic.stamp(TUFT, blades, x + dice.uniform(-8, 8), y, 15)


def shade(pic, dice):
    grass(pic, dice, hollow.MOOD.floor[2], "#365e5a")


def flowers(pic, dice):
    grass(pic, dice)
    for i in range(7):
        pic.circle(dice.uniform(14, TILE - 14), dice.uniform(14, TILE - 14), 7, hollow.MOOD.flowers[i % 3], 0)


def mushrooms(pic, dice):
    grass(pic, dice)
    mushroom(pic, 62, 96, 30, ("#ff9a86", "#d84f58", "#7e2a4c"))
    mushroom(pic, 108, 122, 19, ("#ffe0a0", "#f0a45a", "#a0503c"))


def stones(pic, dice):
    grass(pic, dice)
    stone(pic, dice, 62, 78, 34)
    stone(pic, dice, 108, 112, 20)


def thicket(pic, dice):
    shade(pic, dice)
    bush(pic, dice, 75, 100, 54, hollow.MOOD.trees[0])


def water(pic, _):
    pic.box(0, 0, TILE, TILE, 0, "#3c6c94", 0)
    for x, y in ((18, 44), (80, 112)):
        pic.stroke(f"M{x} {y} q13 -10 26 0 q13 10 26 0", "#6ca0c0", 5)


# A painting names its tiles by their places here: add at the end.
TILES = (grass, shade, flowers, mushrooms, stones, thicket, water)


def draw(art):
    pic = Picture(96)
    wrench(pic)
    pic.save(art / "Icons/Wrench.svg")
    for index, draw_tile in enumerate(TILES):
        pic = Picture(TILE)
        draw_tile(pic, Random(index))
        pic.save(art / f"Tiles/{index:02}_{draw_tile.__name__.title()}.svg")
