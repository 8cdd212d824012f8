import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// What the boosters' dialogs share.
DialogCard {
    id: card

    required property ActivateBoosterDialog dialog
    required property string name  // in the keys of its texts
    property alias asset: showpiece.asset
    property bool hasChain: true

    title: Loc.alize(dialog.fromWaveLost ? "booster_wave_lost_header" : "booster_" + name + "_header")
    closes: dialog

    Showpiece { id: showpiece }
    LabelFace { text: Loc.alize("booster_" + card.name + "_body") }
    AmountFace {
        objectName: "timerText"
        Layout.alignment: Qt.AlignCenter
        implicitWidth: 500
        implicitHeight: 104
        art: "Icons/Clock"
        amount: card.dialog.timerText
        color: card.dialog.isActive ? Theme.go[2] : Theme.well
    }
    Slip {
        objectName: "chainRewards"
        visible: card.hasChain && card.dialog.showsChainRewards
        Layout.fillWidth: true
        Layout.topMargin: Theme.smallGap
        implicitHeight: 230

        RowLayout {
            anchors { fill: parent; margins: Theme.gap; leftMargin: Theme.margin; rightMargin: Theme.margin }
            spacing: Theme.gap

            ColumnLayout {
                spacing: Theme.smallGap

                Note { text: Loc.alize("booster_chain") }
                ProgressBar { value: card.dialog.chainFill }
            }
            Picture { art: "Icons/Gem"; size: 110 }
            ValueLabel { text: card.dialog.chainGems; size: Theme.buttonSize }
        }
    }

    footer: Column {
        spacing: Theme.gap

        LabelFace { objectName: "bottomText"; visible: text; width: 760; text: card.dialog.bottomText; color: Theme.inkSoft }
        TextButton {
            objectName: "activateButton"
            visible: !card.dialog.bottomText
            enabled: card.dialog.canActivate && !card.dialog.isBusy
            width: 760
            art: card.dialog.showsVideoIcon && card.dialog.canActivate ? "Icons/Video" : ""
            text: card.dialog.activateText
            tone: card.dialog.showsVideoIcon ? Theme.calm : Theme.go
            eventButtonID: "activate_booster"
            onClicked: card.dialog.OnActivateClicked()

            TutorialAnchor {}
        }
        TextButton {
            objectName: "subscribeButton"
            visible: !card.dialog.bottomText && card.dialog.showsSubscribeButton
            enabled: !card.dialog.isBusy
            width: 760
            text: Loc.alize("booster_subscribe")
            tone: Theme.gold
            onClicked: card.dialog.OnSubscribeClicked()
        }
    }
}
