import QtQuick
import UI.Kit
import Zedoza.Game

// How much the player has of a resource, now.
AmountFace {
    property alias resourceEtid: resource.resourceEtid

    amount: resource.text

    ResourceText { id: resource }
}
