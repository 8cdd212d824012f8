import QtQuick
import UI.Kit
import Zedoza.Game

GameBoard {
    id: board

    // What the screen shows beside the stage, in the board's units. Every path runs on for 80 of them, which is enough
    // for a phone whose notch shrinks the board; a wider screen gets the forest.
    readonly property real overhang: Math.max(0, width / world.scale - 1242) / 2
    readonly property bool isWide: overhang > 80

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
            width: 1242 + (board.isWide ? 0 : 2 * Math.round(board.overhang))
            height: Math.max(2688, (board.height + Math.abs(SafeArea.top - SafeArea.bottom)) / world.scale)
            thickness: 78
            edge: 12
            edgeColor: Theme.pathEdge
            shadeColor: Theme.shade
            earth: Theme.picture("Board/Hollow_Path")
        }
        UXGestureElement { x: -420; y: -304; key: "path" }  // where the first of Mirefen's wanderers fall
        BuyButton { id: buyButton }
        ArmedPowerUp {
            x: -width / 2
            y: buyButton.y - height - Theme.margin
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

        // To the sides it is dark forest: enemies come out of it and vanish into it.
        component Forest: Picture {
            y: path.y
            z: 1
            width: 1242
            height: path.height
            visible: board.isWide
            source: path.background
            fit: PictureItem.Crop
            mirror: true

            Rectangle {
                anchors.fill: parent
                gradient: Gradient {
                    orientation: Gradient.Horizontal
                    GradientStop { position: 0; color: Theme.night }
                    GradientStop { position: 0.15; color: Theme.dim }
                    GradientStop { position: 0.85; color: Theme.dim }
                    GradientStop { position: 1; color: Theme.night }
                }
            }
        }
        component Edge: Rectangle {
            id: edge

            property color from: "transparent"
            property color to: "transparent"

            y: path.y
            z: 1
            visible: board.isWide
            width: 60
            height: path.height
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0; color: edge.from }
                GradientStop { position: 1; color: edge.to }
            }
        }
        Forest { x: path.x - width }
        Forest { x: path.x + width }
        Edge { x: path.x; from: Theme.night }
        Edge { x: path.x + path.width - width; to: Theme.night }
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
