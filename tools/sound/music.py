"""The two tunes. A line is written in eighths, a bar between two strokes; "." lets the last note ring."""

import numpy as np

from synth import RATE, bell, clock, kalimba, pitch, struck

# Calm under a battle: four bars that answer each other, then the same ground seen from higher up.
GAME = {
    "eighth": 0.3125,
    "chords": "D3 A3 F4 | Bb2 F3 D4 | F3 C4 A4 | C3 G3 E4 | D3 A3 F4 | Bb2 F3 D4 | G3 D4 Bb4 | A2 E3 C4 |"
    "D3 A3 F4 | F3 C4 A4 | Bb2 F3 D4 | C3 G3 E4 | G2 D3 Bb3 | A2 E3 C4 | Bb2 F3 D4 | C3 G3 E4",
    "tune": "A4 . D5 . F5 . E5 D5 | F5 . . D5 . . . . | C5 . F5 . A5 . G5 F5 | G5 . . E5 . . . . |"
    "A5 . F5 . D5 . E5 F5 | D5 . . Bb4 . . . . | Bb4 . D5 . G5 . F5 D5 | E5 . . . . . . . |"
    "D5 . F5 A5 . . G5 F5 | A5 . . C6 . . A5 . | F5 . D5 F5 . . E5 D5 | E5 . . G5 . . . . |"
    "D5 . . Bb4 . . G4 . | C5 . . E5 . . A4 . | D5 . F5 . Bb5 . A5 F5 | G5 . E5 . C5 . . .",
    "voice": kalimba,
}

# A music box by the fire: a waltz.
MAIN = {
    "eighth": 0.34,
    "chords": "F3 C4 A4 | D3 A3 F4 | Bb2 F3 D4 | C3 G3 E4 | F3 C4 A4 | A2 E3 C4 | Bb2 F3 D4 | C3 G3 E4 |"
    "D3 A3 F4 | A2 E3 C4 | Bb2 F3 D4 | F3 C4 A4 | G2 D3 Bb3 | C3 G3 E4 | F3 C4 A4 | F3 C4 A4",
    "tune": "A5 . . C6 . A5 | F5 . . . A5 . | D5 . . F5 . D5 | E5 . . . G5 . | A5 . . C6 . A5 | E5 . . . C5 . |"
    "D5 . F5 . A5 . | G5 . . . . . |"
    "F5 . . A5 . F5 | E5 . . . C5 . | D5 . . F5 . Bb5 | A5 . . . . . | Bb5 . G5 . D5 . |"
    "E5 . G5 . Bb5 . | A5 . . F5 . C5 | F5 . . . . .",
    "voice": lambda note: bell(note, 2.2),
}

THEMES = {"GameTheme_01": GAME, "MainTheme": MAIN}


def pad(note, seconds):
    """A breath of accordion under each bar."""
    t = clock(seconds)
    tone = sum(np.sin(2 * np.pi * pitch(note) * detune * t) for detune in (0.997, 1, 1.003))
    return tone * np.sin(np.pi * t / seconds) ** 0.7


def play(theme):
    """One round of a theme; what still rings at its end sounds on at its start, so it loops without a seam."""
    bars = [bar.split() for bar in theme["tune"].split("|")]
    chords = [chord.split() for chord in theme["chords"].split("|")]
    eighths = len(bars[0])
    bar_seconds = eighths * theme["eighth"]
    out = np.zeros(round(len(bars) * bar_seconds * RATE))

    def place(seconds, loud, sound):
        np.add.at(out, (round(seconds * RATE) + np.arange(len(sound))) % len(out), loud * sound)

    for i, (bar, chord) in enumerate(zip(bars, chords, strict=True)):
        start = i * bar_seconds
        for note in chord:
            place(start - 0.2, 0.045, pad(note, bar_seconds + 0.6))
        place(start, 0.5, struck(chord[0], 2, ((1, 1, 0.4), (2, 0.3, 0.2)), 0.01))
        for step in range(1, eighths):
            place(start + step * theme["eighth"], 0.16 if step % 2 else 0.22, kalimba(chord[(step * 2) % 3], 1.2))
        for step, note in enumerate(bar):
            if note != ".":
                place(start + step * theme["eighth"], 0.55 if step == 0 else 0.45, theme["voice"](note))
    return out
