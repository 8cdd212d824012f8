#!/usr/bin/python3
"""Makes every sound of the game: assets/Sounds is this folder's only output."""

from pathlib import Path

from clips import BATTLE, INTERFACE, SHOTS, STRIKES
from music import THEMES, play
from synth import save

SOUNDS = Path(__file__).resolve().parents[2] / "assets/Sounds"

SOUNDS.mkdir(exist_ok=True)
for clips, level in ((INTERFACE, 17), (BATTLE, 17), (SHOTS, 23), (STRIKES, 17)):
    for name, sound in clips.items():
        save(SOUNDS / f"{name}.wav", sound, level)
for name, theme in THEMES.items():
    save(SOUNDS / f"{name}.wav", play(theme), 21)
