import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ScratchCardItemUI {
    id: cell

    objectName: isWinning ? "winningPrize" : "prize"
    width: tile.size
    height: tile.size
    z: isWinning ? 1 : 0

    LanternGlow { anchors.centerIn: parent; width: 1.7 * cell.width; height: width; visible: cell.isWinning }
    RewardTile {
        id: tile
        size: 270
        reward: cell.reward
        highlighted: cell.isWinning

        SequentialAnimation on scale {
            running: cell.isWinning
            loops: Animation.Infinite

            NumberAnimation { to: 1.1; duration: Theme.normal; easing.type: Theme.moving }
            NumberAnimation { to: 1; duration: Theme.normal; easing.type: Theme.moving }
        }
    }
}
