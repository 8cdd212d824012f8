import QtQuick
import UI.Kit
import Zedoza.Game

SimpleEventHUD {
    featureEtid: Template.Events
    maxEvents: 3
    eventLayoutGroup: row

    Row { id: row; objectName: "eventButtons"; spacing: Theme.gap }
}
