import QtQuick
import Zedoza.Game

ActivateAutoMergeBoosterDialog {
    id: root

    BoosterCard { dialog: root; name: "auto_merge"; asset: "Art/Hud/BoosterAutoMerge"; hasChain: false }
}
