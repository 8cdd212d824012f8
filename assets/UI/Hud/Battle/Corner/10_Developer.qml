import QtQuick
import UI.Widgets
import Zedoza.Game

BaseHUDButton {
    isWanted: tool.active

    DeveloperOnly { id: tool; layout: "CornerButton" }
}
