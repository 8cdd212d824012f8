import QtQuick
import UI.Kit
import UI.Upgrades
import UI.Widgets
import Zedoza.Game

// An entry of the tower menu. The one in use is framed in gold.
CardUpgradeView {
    id: item

    signal clicked

    width: 340
    height: 1.3 * width

    GameButton {
        id: button
        objectName: eventButtonID
        anchors.fill: parent
        scale: pressed ? 0.96 : 1
        eventButtonID: "btn_" + item.templateName
        onClicked: item.clicked()

        TutorialAnchor {}
        Slip { anchors.fill: parent; highlighted: item.isActive }
        CardPortrait {
            id: portrait
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 16 }
            height: 0.56 * item.height
            view: item

            Picture {
                anchors { right: parent.right; top: parent.top; margins: 8 }
                visible: item.isActive
                art: "Icons/Check"
                size: 64
            }
        }
        LabelFace {
            anchors { left: portrait.left; right: portrait.right; top: portrait.bottom; bottom: progress.top; bottomMargin: 4 }
            text: item.nameText
            size: Math.round(0.105 * item.width)
        }
        CardProgress {
            id: progress
            anchors { left: portrait.left; right: portrait.right; bottom: parent.bottom; bottomMargin: 18 }
            height: 64
            cards: item.cards
            towerCards: item.cardsCost || 1
            isMaxLevel: item.isMaxLevel
        }
    }
}
