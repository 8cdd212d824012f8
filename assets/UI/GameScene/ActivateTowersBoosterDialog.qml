import QtQuick
import Zedoza.Game

ActivateTowerBoosterDialog {
    id: root

    BoosterCard { dialog: root; name: "towers"; asset: "Art/Hud/BoosterTowers" }
}
