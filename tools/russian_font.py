#!/usr/bin/python3
"""russian_font.py Comfortaa-Bold.ttf: makes the Russian font of its Cyrillic letters, and of the digits,
marks and Latin letters that stand beside them in headings. Needs python3-fonttools.

As they come, they are thinner and wider than the Latin ones beside them. The licence wants a new name for the result.
"""
import sys
from pathlib import Path

from fontTools import subset
from fontTools.pens.recordingPen import DecomposingRecordingPen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont

FAMILY = "Hollow Cyrillic"
WIDTH = 0.88
GROWTH = 0.017  # of the font's size, on each side of a stroke


def grown(contour, reach):
    """Moves each point outwards, so that the edges on both sides of it move by the reach."""
    for index, point in enumerate(contour):
        others = [other for other in contour[index:] + contour[:index] if other != point]
        if not others:
            yield point
            continue
        before, after = (edge / abs(edge) for edge in (point - others[-1], others[0] - point))
        yield point + 1j * reach * (before + after) / max(0.5, 1 + (before * after.conjugate()).real)


font = TTFont(sys.argv[1], recalcTimestamp=False)
subsetter = subset.Subsetter(subset.Options(hinting=False, layout_features=[], name_IDs=[0, 1, 2, 4, 6, 13, 14]))
subsetter.populate(unicodes=[*range(0x20, 0x7f), *range(0x400, 0x460), 0x490, 0x491, *map(ord, "№₽−–—×«»…")])
subsetter.subset(font)

reach = GROWTH * font["head"].unitsPerEm
outlines = {name: DecomposingRecordingPen(font.getGlyphSet()) for name in font.getGlyphOrder()}
for name, outline in outlines.items():
    font.getGlyphSet()[name].draw(outline)
for name, outline in outlines.items():
    pen = TTGlyphPen(None)
    outline.replay(pen)
    glyph = font["glyf"][name] = pen.glyph()
    start = 0
    for end in glyph.endPtsOfContours:
        contour = [complex(x * WIDTH + reach / 2, y) for x, y in glyph.coordinates[start:end + 1]]
        for index, point in enumerate(grown(contour, reach), start):
            glyph.coordinates[index] = (round(point.real), round(point.imag))
        start = end + 1
    glyph.recalcBounds(font["glyf"])
    font["hmtx"][name] = (round(font["hmtx"][name][0] * WIDTH + reach), glyph.xMin)

for record in font["name"].names:
    record.string = {1: FAMILY, 4: FAMILY + " Bold", 6: FAMILY.replace(" ", "") + "-Bold"}.get(record.nameID, record.string)
font.save(Path(__file__).resolve().parent.parent / "gamedata/fonts/Russian/Static.ttf")
