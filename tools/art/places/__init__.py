"""The places of the road. Each has a file with all that is drawn of it: the MOOD of its ground, and in FIGURES who is
at home only there, its master among them, with the size of their pictures.
"""

from importlib import import_module

from figures import draw_walks
from stages import draw_ground, draw_view

from . import hollow

ROAD = (
    "hollow",
    "mirefen",
    "orchard",
    "frostmere",
    "deep",
    "glowcap",
    "windmill",
    "tidewick",
    "kilnfell",
    "rosewall",
    "bellmoor",
    "cloudstair",
    "last_lantern",
)


def draw_place(art, name):
    place = import_module(f"places.{name}")
    draw_ground(art, place.MOOD)
    draw_view(art, place.MOOD)
    draw_walks(art, place.FIGURES)


def draw(art):
    for name in ROAD:
        draw_place(art, name)
    draw_ground(art, hollow.DUEL)
