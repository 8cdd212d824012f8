import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

IconButton {
    id: button
    objectName: "developerButton"
    art: "Icons/Wrench"
    tone: Theme.calm
    onClicked: DeveloperTools.OpenPanel(button)
}
