import QtQuick
import UI.Kit
import Zedoza.Game

GameBoard {
    id: board

    // What the screen shows beside the stage, in the board's units. Every path runs on for 80 of them, which is enough
    // for a phone whose notch shrinks the board; a wider screen sees where it ends.
    readonly property real overhang: Math.max(0, width / world.scale - 1242) / 2
    readonly property int shaking: 30  // how far a boss jerks the board, and what is drawn beyond the screen for it

    anchors.fill: parent
    world: world
    pathLine: path
    swarm: swarm
    buyTowerButton: buyButton
    waveBeginText: banner

    Rectangle {
        anchors.fill: parent
        color: Theme.night
    }

    // Whatever the battle brings joins these: cells, placements and towers below the swarm, a lifted tower above.
    Item {
        id: world

        PathLine {
            id: path
            x: -width / 2
            y: -height / 2
            z: -2
            width: Math.min(2202, 1242 + 2 * (Math.round(board.overhang) + board.shaking))
            height: Math.max(2688, (board.height + Math.abs(SafeArea.top - SafeArea.bottom)) / world.scale) + 2 * board.shaking
            thickness: 78
            edge: 12
            edgeColor: Theme.pathEdge
            shadeColor: Theme.shade
            plainStage: "Art/Board/Hollow"
        }
        UXGestureElement { x: board.aim.x; y: board.aim.y; key: "path" }
        BuyButton { id: buyButton }
        ArmedPowerUp {
            x: 573 - width
            y: 203  // between the path and the merge board
            icon: board.armedPowerUp
        }
        Swarm {
            id: swarm
            z: 1
            healthColor: Theme.go[1]
            lostHealthColor: Theme.lantern
            textEdgeColor: Theme.ink
            textFamily: Theme.displayFamily
        }

        // Enemies come out of trees and vanish behind them.
        Repeater {
            model: board.overhang > 80 ? path.ends : []

            Picture {
                required property point modelData

                x: modelData.x + (modelData.x < 0 ? 110 - width : -110)
                y: modelData.y - height / 2
                z: 1
                width: 400
                height: 480
                source: path.thicket
            }
        }
    }
    EdgeGlow {
        color: Theme.glow
        strength: board.armedPowerUp != "" ? 0.5 : 0
        Behavior on strength { NumberAnimation { duration: Theme.normal } }
    }
    WaveBanner {
        id: banner
        anchors.fill: parent
    }
}
