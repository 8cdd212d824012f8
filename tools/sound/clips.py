"""Every sound effect by the name that the game plays it under."""

from synth import bell, breath, glide, kalimba, mix, run, struck, wood


def coins(count, step=0.07):
    """A handful of coins."""
    return mix(
        *(
            (i * step, 1 - 0.08 * (i % 3), struck((2350, 2794, 3136)[i % 3], 0.35, ((1, 1, 0.05), (1.51, 0.6, 0.04))))
            for i in range(count)
        )
    )


def horn(note):
    return struck(note, 1.8, ((1, 1, 0.5), (2, 0.8, 0.35), (3, 0.7, 0.3), (4, 0.6, 0.25), (6, 0.3, 0.2)), 0.04)


def card(start=1800):
    return mix((0, 1, breath(start, start * 3, 0.11, 0.2)), (0.07, 0.7, wood("E5", 0.1)))


INTERFACE = {
    "ButtonClick": mix((0, 1, wood("G4", 0.12)), (0.012, 0.4, wood("D5", 0.1))),
    "AdminAction": mix((0, 1, wood("C4")), (0.08, 1, wood("C5"))),
    "PopupOpenWhoosh": mix(
        (0, 0.6, breath(300, 1600, 0.32, 0.6)), (0.2, 0.7, kalimba("A4", 0.5)), (0.26, 0.6, kalimba("E5", 0.5))
    ),
    "PopupClose": mix(
        (0, 0.5, breath(250, 1100, 0.24, 0.25)), (0.02, 0.7, kalimba("E5", 0.35)), (0.08, 0.6, kalimba("A4", 0.4))
    ),
    "LTODialogPrompt": run(bell, "E5 B5 G#5 E6", 0.11),
    "CashRegister": mix((0, 0.6, wood("C4")), (0.06, 1, bell("E6", 0.9)), (0.1, 0.5, coins(5))),
    "OfflineCoinsCollected": mix((0, 0.7, coins(12, 0.06)), (0.1, 0.8, run(kalimba, "G4 B4 D5 G5", 0.1))),
    "ChestOpen": mix(
        (0, 0.6, glide(180, 320, 0.35)),
        (0.3, 0.8, wood("A3")),
        (0.36, 0.9, run(bell, "D5 F#5 A5 D6 F#6", 0.07)),
        (0.45, 0.3, breath(2500, 8000, 0.9, 0.1)),
    ),
    "GiftWoosh": breath(400, 3200, 0.5, 0.55),
    "BoosterActivated": mix((0, 0.6, glide(260, 1040, 0.35)), (0.25, 1, run(bell, "C5 E5 G5 C6", 0.06))),
    "DailyBonusCardFlip": card(),
    "DailyBonusCardRestReveal": mix(*((i * 0.09, 1, card(1500 + 150 * i)) for i in range(4))),
    "DailyBonusCardShuffle": mix(*((i * 0.055, 0.8 + 0.2 * (i % 2), card(1300 + 90 * (i % 5))) for i in range(10))),
    "DailyBonusReveal": mix((0, 1, run(bell, "G4 C5 E5 G5 C6", 0.08)), (0.3, 0.3, breath(2500, 8000, 0.8, 0.2))),
    "DailyPuzzleCollect": mix((0, 1, run(kalimba, "C5 D5 G5 A5", 0.09)), (0.36, 0.7, bell("C6"))),
    "LevelComplete": mix(
        (0, 1, run(kalimba, "C4 E4 G4 C5 E5 G5", 0.1)),
        (0.6, 0.9, bell("C5")),
        (0.6, 0.7, bell("E5")),
        (0.6, 0.7, bell("G5")),
        (0.6, 0.6, bell("C6")),
    ),
}

BATTLE = {
    "TowerBuy": mix((0, 0.4, coins(3)), (0.1, 1, kalimba("D5", 0.6)), (0.17, 1, kalimba("G5", 0.6))),
    "TowerPlace": mix(
        (0, 0.6, glide(260, 130, 0.18, 0.05)), (0, 1, wood("A4")), (0.01, 0.4, breath(400, 1800, 0.14, 0.05))
    ),
    "TowerMerge": mix(
        (0, 0.4, glide(330, 880, 0.2)), (0.13, 1, run(kalimba, "A4 E5 A5", 0.055)), (0.24, 0.6, bell("E6", 0.8))
    ),
    "WaveStart": mix((0, 0.9, run(kalimba, "D4 A4 D5", 0.13)), (0, 0.25, breath(200, 900, 0.7))),
    "BossWaveStart": mix(
        (0, 0.4, horn("D3")),
        (0, 0.9, horn("D4")),
        (0.5, 0.4, horn("Ab2")),
        (0.5, 0.5, horn("Ab3")),
        (0.5, 0.7, horn("Ab4")),
        (0, 0.4, breath(70, 400, 1.6)),
    ),
    "WaveWon": mix((0, 1, run(kalimba, "G4 B4 D5 G5", 0.1)), (0.4, 0.8, bell("B5")), (0.4, 0.6, bell("D6"))),
    "WaveLost": mix((0, 0.7, run(kalimba, "A4 F4 D4 A3", 0.17)), (0, 0.7, run(kalimba, "A5 F5 D5 A4", 0.17))),
}

# Heard many times a second, so short and quiet.
SHOTS = {
    "NormalShot": mix((0, 0.7, wood("E4", 0.1)), (0, 0.7, wood("B4", 0.1)), (0, 0.4, glide(1240, 520, 0.07, 0.03))),
    "PoisonShot": mix((0, 1, glide(240, 620, 0.1)), (0.06, 0.5, glide(380, 900, 0.06))),
    "FreezeShot": mix(
        (0, 0.8, struck("E6", 0.3, ((1, 1, 0.05), (1.5, 0.5, 0.04)))), (0.02, 0.3, breath(3000, 8000, 0.14, 0.1))
    ),
    "SplashShot": mix((0, 1, glide(480, 190, 0.22, 0.06)), (0, 0.6, breath(300, 1400, 0.16, 0.05))),
    "LongRangeShot": mix(
        (0, 0.8, struck("D4", 0.3, ((1, 1, 0.05), (2, 0.6, 0.04), (3, 0.4, 0.03)))),
        (0.01, 0.5, breath(1200, 4000, 0.16, 0.25)),
    ),
    "AntiAirShot": mix((0, 1, glide(500, 1100, 0.08)), (0.07, 0.8, glide(600, 1300, 0.08))),
    "EnemyKilled": mix((0, 1, glide(420, 900, 0.09)), (0.07, 0.4, breath(800, 3500, 0.14, 0.1))),
}

# Heard now and then, when something big happens.
STRIKES = {
    "BossKilled": mix((0, 1, glide(420, 80, 0.7, 0.2)), (0, 0.9, breath(200, 1600, 0.9, 0.05)), (0.3, 0.6, coins(9))),
    "BagDropped": mix((0, 1, glide(240, 140, 0.14, 0.05)), (0.05, 0.4, coins(3))),
    "ThunderNut": mix(
        (0, 0.4, glide(1400, 300, 0.25)),
        (0.22, 1, wood("C3")),
        (0.22, 0.9, breath(600, 6000, 0.2, 0.03)),
        (0.25, 1, breath(50, 400, 1.3, 0.08)),
    ),
    "HoneyPot": mix(
        *((i * 0.14, 1 - 0.2 * i, glide(1360 - 160 * i, 480, 0.26)) for i in range(4)),
        *((i * 0.14, 0.6 - 0.12 * i, glide(680 - 80 * i, 240, 0.26)) for i in range(4)),
    ),
    "FireflyJar": mix((0, 1, glide(300, 900, 0.06)), (0.08, 0.6, run(bell, "E6 B5 G6 D6 A6 E6 B6 G6", 0.1))),
    "MoonLantern": mix((0, 1, run(bell, "D4 A4 E5 F#5", 0.16)), (0, 0.2, breath(2000, 7000, 1.5, 0.5))),
    "BramblePatch": mix(
        (0, 0.5, breath(900, 5000, 0.6, 0.3)),
        (0, 0.5, run(wood, "E3 A3 F3 C4 G3 D4 B3 F4", 0.06)),
        (0, 1, run(wood, "E4 A4 F4 C5 G4 D5 B4 F5", 0.06)),
    ),
    "DandelionClock": mix(
        (0, 0.6, breath(400, 2600, 1.1, 0.25)), (0.2, 0.8, run(kalimba, "A5 E5 C#5 A4 E4", 0.12)[::-1])
    ),
}
