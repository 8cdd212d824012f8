#!/usr/bin/env python3
"""Draws every picture of the game: assets/Art is this folder's only output."""

from pathlib import Path

import board
import effects
import enemies
import towers

ART = Path(__file__).resolve().parents[2] / "assets/Art"

for subject in (board, towers, enemies, effects):
    subject.draw(ART)
