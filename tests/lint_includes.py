#!/usr/bin/env python3
"""Fails when an include in src/ points to a floor above its own, or when folders include each other in a circle."""
import re
import sys
from collections import defaultdict
from graphlib import CycleError, TopologicalSorter
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
SOURCES = ROOT / "src"


def read_floors():
    """The folders of src/ from the top down, as the table in docs/architecture.md has them."""
    page = (ROOT / "docs/architecture.md").read_text()
    table = page.split("## Floors")[1].split("\n\n")[2]
    return [name for row in table.splitlines()[2:] for name in re.findall(r"`(\w+)`", row.split("|")[2])]


def read_includes():
    for source in sorted(SOURCES.rglob("*")):
        if source.suffix in (".h", ".cpp"):
            for name in re.findall(r'^#include "(.+)"', source.read_text(), re.M):
                if (SOURCES / name).exists():
                    yield source.relative_to(SOURCES), Path(name)


def main():
    floors = read_floors()
    unplaced = {folder.name for folder in SOURCES.iterdir() if folder.is_dir()} - set(floors)
    if unplaced:
        return f"docs/architecture.md gives no floor to: {', '.join(sorted(unplaced))}"

    faults = []
    needs = defaultdict(dict)
    for source, included in read_includes():
        if floors.index(included.parts[0]) < floors.index(source.parts[0]):
            faults.append(f"{source} includes {included}, which stands above it")
        elif included.parent != source.parent:
            needs[included.parent][source.parent] = f"{source} includes {included}"
    try:
        TopologicalSorter(needs).prepare()
    except CycleError as error:
        circle = error.args[1]
        faults += ["A circle:"] + ["  " + needs[lower][upper] for upper, lower in zip(circle, circle[1:])]
    return "\n".join(faults) or None


sys.exit(main())
