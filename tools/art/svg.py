"""A small pen for the SVG Tiny profile that Qt draws: shapes, gradients and groups, no filters or masks."""

import subprocess
from contextlib import contextmanager
from math import cos, pi, radians, sin

from palette import INK, LINE, WARM


def number(value):
    return f"{value:.1f}".rstrip("0").rstrip(".") if value % 1 else str(int(value))


def points(path):
    return " ".join(f"{number(x)},{number(y)}" for x, y in path)


def trace(*steps):
    """Path data from letters and numbers: trace("M", x, y, "L", ...)."""
    return " ".join(step if isinstance(step, str) else number(step) for step in steps)


def polar(cx, cy, radius, degrees):
    """A point of a circle; 0 degrees is up, and angles run clockwise."""
    return cx + radius * sin(radians(degrees)), cy - radius * cos(radians(degrees))


class Picture:
    def __init__(self, width, height=None, is_from_behind=False, outline=1):
        self.width, self.height = width, height or width
        self.outline = outline  # a share of the usual weight, for what is shown large
        self.is_from_behind = is_from_behind
        self.gradients, self.body, self.depth = {}, [], 1

    # Fills

    def _gradient(self, kind, geometry, stops):
        tags = []
        for offset, color, *opacity in stops:
            alpha = f' stop-opacity="{opacity[0]}"' if opacity else ""
            tags.append(f'<stop offset="{offset}" stop-color="{color}"{alpha}/>')
        text = f"{geometry}>{''.join(tags)}</{kind}>"
        name = self.gradients.setdefault((kind, text), f"fill{len(self.gradients) + 1}")
        return f"url(#{name})"

    def ball(self, light, middle, dark, cx=0.36, cy=0.3, r=0.75):
        """Shading of a round thing lit from the upper left."""
        return self._gradient(
            "radialGradient",
            f'cx="{cx}" cy="{cy}" r="{r}" fx="{cx}" fy="{cy}"',
            [(0, light), (0.45, middle), (1, dark)],
        )

    def glow(self, color, strength=0.8):
        return self._gradient(
            "radialGradient",
            'cx="0.5" cy="0.5" r="0.5" fx="0.5" fy="0.5"',
            [(0, color, strength), (0.45, color, round(strength * 0.38, 3)), (1, color, 0)],
        )

    def slope(self, *colors, angle=(0, 0, 0, 1)):
        """Colours in equal steps along a line through the shape's box: x1, y1, x2, y2."""
        x1, y1, x2, y2 = angle
        stops = [c if isinstance(c, tuple) else (round(i / (len(colors) - 1), 3), c) for i, c in enumerate(colors)]
        return self._gradient("linearGradient", f'x1="{x1}" y1="{y1}" x2="{x2}" y2="{y2}"', stops)

    def rim(self, strength=0.85):
        """For outlines: lantern light on the upper left edge, gone by the middle."""
        return self.slope((0, WARM, strength), (0.5, WARM, 0), angle=(0.1, 0, 0.7, 1))

    def barrel(self, light, middle, dark):
        """Shading of an upright tube; it may turn, so its light sits near the middle."""
        return self.slope((0, middle), (0.35, light), (0.6, middle), (1, dark), angle=(0, 0, 1, 0))

    # Shapes

    def add(self, tag, fill, line=LINE, ink=INK, alpha=1, **attributes):
        parts = [
            f'{name.replace("_", "-")}="{number(v) if isinstance(v, (int, float)) else v}"'
            for name, v in attributes.items()
        ]
        parts.append(f'fill="{fill}"')
        if ink == INK and fill != "none":
            line *= self.outline
        if line:
            parts.append(f'stroke="{ink}" stroke-width="{number(line)}" stroke-linejoin="round" stroke-linecap="round"')
        if alpha != 1:
            parts.append(f'opacity="{alpha}"')
        self.body.append(f"{'  ' * self.depth}<{tag} {' '.join(parts)}/>")

    def path(self, d, fill, line=LINE, **more):
        self.add("path", fill, line, d=d, **more)

    def stamp(self, d, fill, x, y, size, height=None, **more):
        """A path without outline, drawn in units of its own."""
        height = height or size
        self.path(d, fill, 0, transform=f"translate({number(x)} {number(y)}) scale({size:.2f} {height:.2f})", **more)

    def polygon(self, corners, fill, line=LINE, **more):
        self.add("polygon", fill, line, points=points(corners), **more)

    def circle(self, cx, cy, r, fill, line=LINE, **more):
        self.add("circle", fill, line, cx=cx, cy=cy, r=r, **more)

    def ellipse(self, cx, cy, rx, ry, fill, line=LINE, **more):
        self.add("ellipse", fill, line, cx=cx, cy=cy, rx=rx, ry=ry, **more)

    def box(self, x, y, width, height, radius, fill, line=LINE, **more):
        self.add("rect", fill, line, x=x, y=y, width=width, height=height, rx=radius, ry=radius, **more)

    def stroke(self, d, color, line=LINE, **more):
        self.path(d, "none", line, ink=color, **more)

    def shadow(self, cx, cy, rx, ry, alpha=0.34):
        """A soft pool of shade on the ground, in two steps, falling to the lower right."""
        self.ellipse(cx + rx * 0.06, cy, rx, ry, "#120c22", 0, alpha=alpha * 0.5)
        self.ellipse(cx + rx * 0.06, cy, rx * 0.84, ry * 0.82, "#120c22", 0, alpha=alpha)

    def crescent(self, cx, cy, r, towards, color, width=0.3, span=75, **more):
        """The lit or shaded edge inside a circle, facing `towards` degrees."""
        x1, y1 = polar(cx, cy, r, towards - span)
        x2, y2 = polar(cx, cy, r, towards + span)
        inner = r * (1 + width)
        self.path(
            f"M{number(x1)} {number(y1)} A{number(r)} {number(r)} 0 {int(span > 90)} 1 {number(x2)} {number(y2)} "
            f"A{number(inner)} {number(inner)} 0 0 0 {number(x1)} {number(y1)}Z",
            color,
            0,
            **more,
        )

    @contextmanager
    def group(self, transform):
        self.body.append(f'{"  " * self.depth}<g transform="{transform}">')
        self.depth += 1
        yield
        self.depth -= 1
        self.body.append(f'{"  " * self.depth}</g>')

    @contextmanager
    def front(self):
        """What is drawn inside is left out of a view from behind."""
        length = len(self.body)
        yield
        if self.is_from_behind:
            del self.body[length:]

    def save(self, file):
        file.parent.mkdir(parents=True, exist_ok=True)
        lines = [
            f'<svg xmlns="http://www.w3.org/2000/svg" version="1.2" baseProfile="tiny" '
            f'width="{self.width}" height="{self.height}" viewBox="0 0 {self.width} {self.height}">'
        ]
        if self.gradients:
            lines.append("  <defs>")
            lines += [f'    <{kind} id="{name}" {text}' for (kind, text), name in self.gradients.items()]
            lines.append("  </defs>")
        file.write_text("\n".join(lines + self.body + ["</svg>", ""]))

    def save_for_the_web(self, file, width):
        """As PNG, since the game takes no SVG from there."""
        drawing = file.with_suffix(".svg")
        self.save(drawing)
        subprocess.run(["rsvg-convert", f"--width={width}", "--output", file, drawing], check=True)
        drawing.unlink()


# Outlines


def rounded(corners, radius):
    """A closed path through the corners, each rounded by `radius`."""
    parts = []
    for i, (x, y) in enumerate(corners):
        ends = []
        for px, py in (corners[i - 1], corners[(i + 1) % len(corners)]):
            length = ((px - x) ** 2 + (py - y) ** 2) ** 0.5
            cut = min(radius, length / 2) / length
            ends.append((x + (px - x) * cut, y + (py - y) * cut))
        (ax, ay), (bx, by) = ends
        parts.append(
            f"{'L' if parts else 'M'}{number(ax)} {number(ay)} Q{number(x)} {number(y)} {number(bx)} {number(by)}"
        )
    return " ".join(parts) + "Z"


def ring(cx, cy, count, radius, turn=0):
    """Corners of a regular figure."""
    return [polar(cx, cy, radius, turn + i * 360 / count) for i in range(count)]


def star(cx, cy, count, outer, inner, turn=0):
    return [polar(cx, cy, inner if i % 2 else outer, turn + i * 180 / count) for i in range(count * 2)]


def blob(cx, cy, radii, squash=1):
    """A soft closed curve through points at equal angles, `radii` away from the middle."""
    count = len(radii)
    pts = [(cx + r * sin(2 * pi * i / count), cy - r * squash * cos(2 * pi * i / count)) for i, r in enumerate(radii)]
    parts = [f"M{number(pts[0][0])} {number(pts[0][1])}"]
    for i in range(count):
        a, b, c, d = pts[i - 1], pts[i], pts[(i + 1) % count], pts[(i + 2) % count]
        parts.append(
            "C"
            + " ".join(
                number(v)
                for v in (
                    b[0] + (c[0] - a[0]) / 6,
                    b[1] + (c[1] - a[1]) / 6,
                    c[0] - (d[0] - b[0]) / 6,
                    c[1] - (d[1] - b[1]) / 6,
                    c[0],
                    c[1],
                )
            )
        )
    return "".join(parts) + "Z"
