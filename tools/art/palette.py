"""The colours of the hollow, from light to dark. Theme.qml speaks the same ones."""

INK = "#2a1a30"  # every outline
LINE = 6  # its weight in a 256 picture
WARM = "#ffe9b0"  # light of the lantern, upper left
DUSK = "#3a2350"  # shade, lower right

WOOD = ("#dba468", "#a9693c", "#6b3a2b")
STONE = ("#c2bccb", "#8b849f", "#595270")
BRASS = ("#fff0b4", "#e8ad42", "#935820")
PAPER = ("#fff6de", "#f4dfb4", "#d8b47c")
IVORY = ("#fffdf2", "#f4e6c4", "#b99a78")
IRON = ("#8f86a6", "#554c70", "#2e2745")
MOSS = ("#a9c56a", "#648a4a", "#345747")
LEAF = ("#cfe57f", "#79b04a", "#3c7145")

# One hue a tower class, far enough apart for small pictures.
CLASSES = {
    "Normal": ("#ffe694", "#f6ae34", "#b9611d"),
    "Poison": ("#dcf584", "#83c63c", "#3b7d36"),
    "Freeze": ("#e6fbff", "#74cff2", "#2f7cc0"),
    "Splash": ("#ffb48c", "#ef5c38", "#a32a2f"),
    "LongRange": ("#e0cbff", "#9f70ec", "#5836a8"),
    "AntiAir": ("#ffd0e6", "#f26fa6", "#a93374"),
}
