#!/usr/bin/python3
"""Draws every picture of the game: assets/Art is this folder's only output."""

from pathlib import Path

import board
import brand
import effects
import enemies
import hollow
import hud_icons
import icons
import towers
import village

ART = Path(__file__).resolve().parents[2] / "assets/Art"

for subject in (hollow, board, towers, enemies, effects, icons, brand, village, hud_icons):
    subject.draw(ART)
