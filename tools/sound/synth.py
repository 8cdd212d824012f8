"""Voices of the hollow: wood, kalimba, bells, breath. A sound is an array of samples from -1 to 1."""

import wave

import numpy as np

RATE = 22050
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
dice = np.random.default_rng(7)


def pitch(note):
    """Hertz of "A4", "Bb3" or "F#5"."""
    step = NOTES[note[0]] + note.count("#") - note.count("b")
    return 440 * 2 ** ((step - 9) / 12 + int(note[-1]) - 4)


def clock(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def struck(note, seconds, partials, attack=0.003):
    """Something hit once; a partial is its multiple of the pitch, its loudness and its half-life in seconds."""
    t = clock(seconds)
    hertz = pitch(note) if isinstance(note, str) else note
    sound = sum(
        loud * np.sin(2 * np.pi * hertz * multiple * t) * 0.5 ** (t / half)
        for multiple, loud, half in partials
        if hertz * multiple < RATE * 0.45
    )
    return sound * np.minimum(1, t / attack) * np.minimum(1, (seconds - t) / 0.02)


def kalimba(note, seconds=1.4):
    return struck(note, seconds, ((1, 1, 0.22), (2, 0.16, 0.12), (5.4, 0.12, 0.03)))


def bell(note, seconds=1.6):
    return struck(note, seconds, ((1, 1, 0.26), (2.76, 0.35, 0.12), (5.4, 0.16, 0.06)))


def wood(note, seconds=0.25):
    return struck(note, seconds, ((1, 1, 0.03), (2.6, 0.4, 0.012), (4.2, 0.2, 0.006)), 0.001)


def glide(start, end, seconds, half=None):
    """A soft tone that slides from one pitch in hertz to another."""
    t = clock(seconds)
    hertz = start * (end / start) ** (t / seconds)
    swell = 0.5 ** (t / half) if half else np.sin(np.pi * t / seconds)
    return (
        np.sin(2 * np.pi * np.cumsum(hertz) / RATE)
        * swell
        * np.minimum(1, t / 0.004)
        * np.minimum(1, (seconds - t) / 0.01)
    )


def breath(low, high, seconds, peak=0.4):
    """Filtered noise between two pitches in hertz that swells up to `peak` of its time and dies away."""
    t = clock(seconds)
    spectrum = np.fft.rfft(dice.standard_normal(len(t)))
    hertz = np.fft.rfftfreq(len(t), 1 / RATE)
    spectrum *= np.exp(-(((np.log(np.maximum(hertz, 1)) - np.log((low * high) ** 0.5)) / np.log(high / low)) ** 2) * 4)
    sound = np.fft.irfft(spectrum, len(t))
    place = t / seconds
    swell = np.where(place < peak, place / max(peak, 1e-6), (1 - place) / (1 - peak)) ** 1.6
    return sound / np.abs(sound).max() * swell


def mix(*layers):
    """Layers of (seconds from the start, loudness, sound) in one."""
    length = max(int(start * RATE) + len(sound) for start, _, sound in layers)
    out = np.zeros(length)
    for start, loud, sound in layers:
        first = int(start * RATE)
        out[first : first + len(sound)] += loud * sound
    return out


def run(voice, notes, step, loud=1):
    """Notes one after the other, `step` seconds apart."""
    return mix(*((i * step, loud, voice(note)) for i, note in enumerate(notes.split())))


def save(file, sound, level):
    """Writes mono 16-bit samples; the loudest twentieth of a second lies `level` decibels below full."""
    window = RATE // 20
    padded = np.pad(sound, (0, -len(sound) % window))
    loudest = np.sqrt((padded.reshape(-1, window) ** 2).mean(axis=1).max())
    sound = np.tanh(sound / loudest * 10 ** (-level / 20))
    with wave.open(str(file), "wb") as out:
        out.setnchannels(1)
        out.setsampwidth(2)
        out.setframerate(RATE)
        out.writeframes((sound * 32000).astype("<i2").tobytes())
