import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

WaveStartDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("wave_id", { wave: dialog.waveNumber })

        Picture { art: "Icons/Wave_Large"; size: 260 }

        footer: TextButton { objectName: "startButton"; art: "Icons/Play"; text: Loc.alize("next_wave"); onClicked: dialog.OnCloseClicked() }
    }
}
