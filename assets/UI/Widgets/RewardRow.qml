import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// Rewards side by side, in as few even rows as the width allows.
Item {
    id: row

    required property var rewards  // Reward::ListOf(grants)
    property real tileSize: 210
    property real amountSize: Math.max(Theme.captionSize, 0.22 * tileSize)
    property bool framed: true

    readonly property int most: Math.max(1, Math.floor((width + Theme.gap) / (tileSize + Theme.gap)))
    readonly property int lines: Math.ceil(rewards.length / most)
    readonly property int columns: Math.ceil(rewards.length / lines) || 1

    Layout.fillWidth: true
    implicitWidth: Math.max(0, rewards.length * (tileSize + Theme.gap) - Theme.gap)
    implicitHeight: Math.max(0, lines * (tileSize + Theme.gap) - Theme.gap)

    Repeater {
        model: row.rewards.length

        RewardTile {
            required property int index
            readonly property int line: Math.floor(index / row.columns)
            readonly property int inLine: Math.min(row.columns, row.rewards.length - line * row.columns)

            x: (row.width + Theme.gap) / 2 + (index % row.columns - inLine / 2) * (size + Theme.gap)
            y: line * (size + Theme.gap)
            reward: row.rewards[index] ?? { icon: "", amount: "" }
            size: row.tileSize
            amountSize: row.amountSize
            framed: row.framed
        }
    }
}
