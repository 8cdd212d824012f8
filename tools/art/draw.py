#!/usr/bin/python3
"""Draws every picture of the game into assets/Art, and the badges of rarity into assets/UI/Icons."""

import shutil
import sys
from pathlib import Path

import board
import brand
import decoration
import developer
import contests
import effects
import enemies
import gift_cards
import hud_icons
import icons
import items
import keepsakes
import places
import portraits
import power_ups
import promotions
import shop
import signs
import skyline
import towers
import village

if not shutil.which("rsvg-convert"):
    sys.exit("Nothing is drawn yet: install librsvg2-bin, which makes the pictures that are no SVG.")

ART = Path(__file__).resolve().parents[2] / "assets/Art"

for subject in (places, board, towers, enemies, effects, power_ups, items, shop, portraits):
    subject.draw(ART)
for subject in (icons, signs, brand, village, skyline, hud_icons, promotions):
    subject.draw(ART)
for subject in (keepsakes, decoration):
    subject.draw(ART)
gift_cards.draw(ART)
developer.draw(ART)
contests.draw(ART)
