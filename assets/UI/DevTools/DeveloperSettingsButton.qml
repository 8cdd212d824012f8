import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

ToolButton {
    required property string label
    required property bool isDangerous
    required property bool readsArgs

    objectName: label
    text: label
    tone: isDangerous ? Theme.danger : readsArgs ? Theme.wood : Theme.calm
}
