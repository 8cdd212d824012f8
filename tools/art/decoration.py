"""The decoration worlds: each one's ground, its objects and its finished picture, with the layouts that place them."""

from random import Random

from palette import BRASS, PAPER, STONE, WOOD
from svg import Picture
from worlds import garden, glade, pond
from worlds.parts import BOTTOM, HEIGHT, LEFT, RIGHT, TOP, WIDTH, draw_night

WORLDS = {"Garden": garden, "Pond": pond, "Glade": glade}


def marker(colors):
    pic = Picture(130)
    pic.path("M65 125 C46 100 18 84 18 52 A47 47 0 0 1 112 52 C112 84 84 100 65 125Z", pic.ball(*colors))
    pic.circle(65, 52, 33, pic.slope(*PAPER[:2]), 4)
    with pic.group("translate(65 54) rotate(40)"):
        pic.box(-4.5, -10, 9, 35, 3, pic.barrel(*WOOD), 3.5)
        pic.box(-17, -22, 34, 17, 4, pic.slope(*STONE), 3.5)
    return pic


def write_layout(file, root, **properties):
    file.parent.mkdir(parents=True, exist_ok=True)
    settings = "; ".join(f"{name}: {value}" for name, value in properties.items())
    file.write_text(f"import UI.Decoration\n\n{root} {{ {settings} }}\n")


def finished(world, top=0, height=HEIGHT):
    pic = Picture(WIDTH, height)
    with pic.group(f"translate(0 {-top})"):
        world.ground(pic, Random(5))
        for thing, _ in world.OBJECTS:
            if thing not in world.PASSING:
                thing(pic, Random(thing.__name__))
    return pic


def draw_world(art, name, world):
    layouts = art.parent / "SceneElements/DecorationScene" / name
    pic = Picture(RIGHT - LEFT, BOTTOM - TOP)
    with pic.group(f"translate({-LEFT} {-TOP})"):
        world.ground(pic, Random(5))
        draw_night(pic)
    pic.save(art / f"Decoration/{name}/Ground.svg")
    write_layout(layouts / f"{name}.qml", "World", ground=f'"Decoration/{name}/Ground"')

    for thing, (x, y, width, height) in world.OBJECTS:
        title = thing.__name__.title().replace("_", "")
        pic = Picture(width, height)
        with pic.group(f"translate({-x} {-y})"):
            thing(pic, Random(thing.__name__))
        pic.save(art / f"Decoration/{name}/{title}.svg")
        if title in world.SIGNS:
            sign_x, sign_y, size = world.SIGNS[title]
            pic = Picture(size)
            pic.glow = lambda *_: "none"  # the square would cut it off
            with pic.group(f"translate({-sign_x} {-sign_y})"):
                thing(pic, Random(thing.__name__))
            pic.save(art / f"Decoration/{name}/{title}_Sign.svg")
        place = dict(x=x, y=y, width=width, height=height)
        write_layout(layouts / f"{title}.qml", "Ornament", art=f'"Decoration/{name}/{title}"', **place)
    for title, (x, y) in world.MARKERS.items():
        write_layout(layouts / f"{title}Marker.qml", "Marker", x=x, y=y)
    finished(world).save(art / f"Decoration/{name}/Finished.svg")


def draw(art):
    marker(STONE).save(art / "Decoration/Marker.svg")
    marker(BRASS).save(art / "Decoration/MarkerReady.svg")
    for name, world in WORLDS.items():
        draw_world(art, name, world)
    finished(garden, 380, 900).save_for_the_web(art / "Promotions/Garden.png", 720)  # a message of the day
