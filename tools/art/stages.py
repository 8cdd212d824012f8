"""How the ground of a place is drawn, each in its own mood. Trees and finds keep clear of its path in gamedata/."""

import json
from dataclasses import dataclass
from math import cos, dist, pi, sin
from pathlib import Path
from random import Random
from typing import Callable

import scenery
from scenery import PINE, TUFT, bush, lantern, uneven
from svg import Picture, blob, trace

# The picture goes on beyond the design on both sides: a tablet sees more of the wood.
WIDTH, HEIGHT, BEYOND = 1242, 2688, 480
LEFT, RIGHT = -BEYOND, WIDTH + BEYOND
VIEW_TOP, VIEW_WIDTH, VIEW_HEIGHT = 180, 1600, 640  # what the map shows: the horizon and the path's first bend
NIGHT = "#141b2b"  # beyond the picture's edge
STAGES = Path(__file__).resolve().parents[2] / "gamedata/stages"


@dataclass
class Mood:
    name: str  # of its pictures
    stages: tuple  # the files whose paths cross this ground
    sky: tuple  # above, at the horizon, its light
    ridges: tuple  # from far to near
    floor: tuple  # from the horizon down
    patches: tuple  # light, shade
    grass: tuple
    flowers: tuple
    trees: tuple  # each: shade, body, light, glint
    earth: tuple  # the path: its ground, two stains, three pebbles
    finds: tuple  # what draws them
    motes: str = "#fff0a0"  # whatever drifts in the air
    tree: Callable = scenery.tree  # what stands at both sides
    has_bushes: bool = True
    horizon: str = PINE  # the shape that the ridges repeat
    tuft: str = TUFT  # the one that is strewn over the floor
    lamp: Callable = lantern
    backdrop: Callable = None  # what stands before the sky, behind the ridges
    underfoot: Callable = None  # what lies on the floor, under the path and all that grows
    weather: Callable = None  # what is in the air, before all else
    landmarks: Callable = None  # what makes the place on the map, whose small picture ends before the trees


class Ground:
    """Knows where there is room left, in the picture's units."""

    def __init__(self, mood):
        self.path, self.taken = [], []
        for name in mood.stages:
            stage = json.loads((STAGES / f"{name}.json").read_text())["components"]["stage"]
            for start, end in zip(stage["path"], stage["path"][1:]):
                self.path += [self.in_picture(*self.along(start, end, i / 30)) for i in range(31)]
            places = stage["towerPositions"]
            self.taken += [self.in_picture(x, y) for x, y in zip(places[::2], places[1::2])]

    @staticmethod
    def in_picture(x, y):
        return WIDTH / 2 + x, HEIGHT / 2 - y

    @staticmethod
    def along(start, end, share):
        (x1, y1), (x2, y2) = start["position"], end["position"]
        across = down = share
        if start.get("circleStart"):
            across, down = sin(share * pi / 2), 1 - cos(share * pi / 2)
            if start.get("flipCircle"):
                across, down = down, across
        return x1 + (x2 - x1) * across, y1 + (y2 - y1) * down

    def is_off_path(self, x, y, room):
        return all(dist((x, y), point) > 78 + room for point in self.path)

    def claim(self, dice, count, room, is_welcome=lambda x, y: True):
        """Up to `count` places below the horizon and above the buttons between field and merge board."""
        places = []
        for _ in range(4000):
            x, y = round(dice.uniform(110, WIDTH - 130)), round(dice.uniform(470, 1500))
            is_free = all(dist((x, y), other) > 96 + room for other in self.taken)
            is_apart = all(dist((x, y), other) > 1500 / count for other in places)
            if len(places) < count and is_free and is_apart and self.is_off_path(x, y, room) and is_welcome(x, y):
                places.append((x, y))
                self.taken.append((x, y))
        return places


def draw_earth(pic, mood):
    """A tile of trodden earth; it meets itself on every side."""
    dice = Random(5)
    size = pic.width
    pic.box(0, 0, size, size, 0, mood.earth[0], 0)
    for count, low, high, colors, alpha in (
        (10, 26, 44, mood.earth[1:3], 0.55),
        (26, 4, 9, mood.earth[3:], 0.9),
    ):
        for _ in range(count):
            x, y, r = dice.uniform(0, size), dice.uniform(0, size), dice.uniform(low, high)
            shape, color = uneven(dice, r, 7, 0.2), dice.choice(colors)
            for dx in (-size, 0, size):
                for dy in (-size, 0, size):
                    if -r * 1.3 < x + dx < size + r * 1.3 and -r * 1.3 < y + dy < size + r * 1.3:
                        pic.path(blob(x + dx, y + dy, shape, 0.66), color, 0, alpha=alpha)


def draw_sky(pic, dice, mood):
    """The last light above the trees, row behind row."""
    pic.box(LEFT, 0, RIGHT - LEFT, 460, 0, pic.slope((0, mood.sky[0]), (0.6, mood.sky[1])), 0)
    pic.ellipse(380, 200, 620, 200, pic.glow(mood.sky[2], 0.75), 0)
    if mood.backdrop:
        mood.backdrop(pic, dice)
    for (foot, step, low, high), color in zip(
        ((300, 82, 130, 230), (340, 98, 120, 220), (390, 118, 110, 200)), mood.ridges
    ):
        for x in range(LEFT - 10, RIGHT + step, step):
            pic.stamp(mood.horizon, color, x, foot, step * 1.25, dice.uniform(low, high))
        pic.box(LEFT, foot - 1, RIGHT - LEFT, 60, 0, color, 0)
        mist_at_their_feet = pic.slope((0, color, 0), (0.8, color, 1))
        pic.box(LEFT, foot - 70, RIGHT - LEFT, 74, 0, mist_at_their_feet, 0)


def draw_floor(pic, dice, mood):
    """Broad, quiet patches, with grass and flowers."""
    edge = f"M{LEFT} 400 C-60 340 380 368 640 350 C900 334 1300 372 {RIGHT} 390 L{RIGHT} {HEIGHT} L{LEFT} {HEIGHT}Z"
    pic.path(edge, pic.slope(*mood.floor), 0)
    light, shade = mood.patches
    for x, y, r, color, alpha in (
        (330, 800, 420, light, 0.42),
        (900, 1080, 460, light, 0.36),
        (360, 1440, 430, light, 0.34),
        (880, 620, 330, shade, 0.5),
        (760, 1500, 340, shade, 0.42),
        (240, 1120, 300, shade, 0.42),
        (620, 2150, 700, shade, 0.55),
        (-200, 1300, 380, light, 0.3),
        (1460, 1000, 380, light, 0.3),
    ):
        pic.ellipse(x, y, r, r * 0.66, pic.glow(color, alpha), 0)
    if mood.underfoot:
        mood.underfoot(pic, dice)

    for _ in range(90):
        x, y, color = dice.uniform(LEFT, RIGHT), dice.uniform(440, HEIGHT - 80), dice.choice(mood.grass)
        for _ in range(dice.randint(2, 4)):
            pic.stamp(mood.tuft, color, x + dice.uniform(-34, 34), y + dice.uniform(-16, 16), dice.uniform(9, 17))
    for _ in range(22):
        x, y, color = dice.uniform(130, WIDTH - 130), dice.uniform(460, 1900), dice.choice(mood.flowers)
        for _ in range(dice.randint(2, 4)):
            pic.circle(x + dice.uniform(-24, 24), y + dice.uniform(-13, 13), dice.uniform(3.5, 6), color, 0, alpha=0.85)


def draw_path(pic, mood, path):
    """As the game itself paints it over the ground."""
    line = trace("M", *path[0], "L", *(number for point in path[1:] for number in point))
    earth = mood.earth[0]
    for color, width, alpha in (("#120c22", 180, 0.35), (earth, 156, 1), ("#3a2038", 156, 0.5), (earth, 132, 1)):
        pic.stroke(line, color, width, alpha=alpha)


def draw_wood(pic, dice, mood, ground, bottom=HEIGHT):
    """Trees on both sides as far as the picture goes, save where the path comes through."""
    trees = [
        (y + dice.uniform(-20, 20), side + outward * (depth + dice.uniform(-30, 20 + depth / 6)), dice.uniform(88, 124))
        for side, outward in ((0, -1), (WIDTH, 1))
        for depth, step in ((0, 126), (190, 170), (370, 170))
        for y in range(440 + depth // 4, bottom + 160, step)
        if depth or ground.is_off_path(side, y - 50, 10)
    ]
    for y, x, size in sorted(trees):
        inward = -1 if x > WIDTH / 2 else 1
        if mood.has_bushes and -60 < x < WIDTH + 60 and dice.random() < 0.7:
            tone = dice.choice(mood.trees[:2])
            bush(pic, dice, x + inward * dice.uniform(60, 84), y + 26, dice.uniform(34, 50), tone)
        mood.tree(pic, dice, x, y, size, dice.choice(mood.trees))


def draw_thicket(pic, dice, mood):
    """The trees from behind which the wanderers come. The path ends in the middle of the picture."""
    for x, y, size in (
        (92, 206, 80),
        (206, 190, 92),
        (296, 246, 80),
        (86, 308, 78),
        (196, 322, 94),
        (288, 364, 84),
        (110, 420, 80),
        (222, 440, 88),
    ):
        mood.tree(pic, dice, x, y, size, dice.choice(mood.trees))


def draw_finds(pic, dice, mood, ground):
    """Lanterns, and what hides in their light."""

    def has_room_for_a_post(x, y):
        """Clear of the path and the towers, and of the buttons above the field."""
        is_clear = all(dist((x + 20, y - 120), other) > 200 for other in ground.taken)
        is_off_path = ground.is_off_path(x + 20, y - 130, 50) and ground.is_off_path(x + 40, y - 118, 42)  # its light
        return y > 800 and is_clear and is_off_path

    def is_beside_the_boosters(x, y):
        return y > 590 or 520 < x < 1050

    lanterns = ground.claim(dice, 4, 20, has_room_for_a_post)
    ground.taken += [(x + 38, y - 130) for x, y in lanterns]  # their light
    for i, (x, y) in enumerate(ground.claim(dice, 8, 56, is_beside_the_boosters)):
        mood.finds[i % len(mood.finds)](pic, dice, x, y)
    for x, y in lanterns:
        mood.lamp(pic, x, y)


def draw_dusk(pic, top, bottom):
    """At both sides: dusk where a tablet's screen ends, night where the picture does."""
    dusk = ((0, NIGHT, 0), (0.78, NIGHT, 0.4), (1, NIGHT, 1))
    pic.box(LEFT, top, BEYOND, bottom - top, 0, pic.slope(*dusk, angle=(1, 0, 0, 0)), 0)
    pic.box(WIDTH, top, BEYOND, bottom - top, 0, pic.slope(*dusk, angle=(0, 0, 1, 0)), 0)


def draw_night(pic, dice, mood):
    """It falls from all sides, with lights in the air."""
    draw_dusk(pic, 0, HEIGHT)
    pic.box(LEFT, HEIGHT - 420, RIGHT - LEFT, 420, 0, pic.slope((0, NIGHT, 0), (1, NIGHT, 0.9)), 0)
    for _ in range(40):
        x, y = dice.uniform(LEFT, RIGHT), dice.uniform(330, 1900)
        pic.circle(x, y, 16, pic.glow(mood.motes, 0.6), 0)
        pic.circle(x, y, 2.6, "#fffbd8", 0)


def draw_ground(art, mood):
    pic, dice, ground = Picture(RIGHT - LEFT, HEIGHT), Random(11), Ground(mood)
    with pic.group(f"translate({BEYOND} 0)"):
        draw_sky(pic, dice, mood)
        draw_floor(pic, dice, mood)
        draw_wood(pic, dice, mood, ground)
        draw_finds(pic, dice, mood, ground)
        if mood.weather:
            mood.weather(pic, dice)
        draw_night(pic, dice, mood)
    pic.save(art / f"Board/{mood.name}.svg")

    pic = Picture(400, 480)
    draw_thicket(pic, Random(7), mood)
    pic.save(art / f"Board/{mood.name}_Thicket.svg")

    pic = Picture(256)
    draw_earth(pic, mood)
    pic.save(art / f"Board/{mood.name}_Path.svg")


def draw_view(art, mood):
    """What the map shows of it."""
    pic, dice, ground = Picture(VIEW_WIDTH, VIEW_HEIGHT), Random(11), Ground(mood)
    with pic.group(f"translate({(VIEW_WIDTH - WIDTH) // 2} {-VIEW_TOP})"):
        draw_sky(pic, dice, mood)
        draw_floor(pic, dice, mood)
        draw_path(pic, mood, ground.path)
        draw_wood(pic, dice, mood, ground, VIEW_TOP + VIEW_HEIGHT)
        if mood.landmarks:
            mood.landmarks(pic, dice)
    pic.save(art / f"Board/{mood.name}_View.svg")
