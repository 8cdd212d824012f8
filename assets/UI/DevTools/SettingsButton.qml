import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

TextButton {
    id: button
    objectName: "developerSettingsButton"
    art: "Icons/Wrench"
    text: "Developer"
    tone: Theme.calm
    onClicked: DeveloperTools.OpenPanel(button)
}
