import QtQuick
import UI.Kit
import Zedoza.Game

SimpleEventHUD {
    featureEtid: 49817
    maxEvents: 3
    eventLayoutGroup: row

    Row { id: row; objectName: "eventButtons"; spacing: Theme.gap }
}
