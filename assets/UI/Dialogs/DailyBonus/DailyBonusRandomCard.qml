import QtQuick
import UI.Kit
import Zedoza.Game

// A card of the table. It turns when it is revealed or hidden, and in a shuffle flies to the middle and back.
GameButton {
    id: card

    required property int index
    required property var reward
    required property bool isRevealed
    required property bool isSelected
    required property bool isAnimated  // what was picked earlier lies open at once
    required property bool isShuffled
    required property point shufflePoint

    property real turn: isRevealed ? 180 : 0
    property real away: 0  // share of the way to the shuffle point

    width: 290
    height: 390
    z: isSelected ? 1 : 0
    playClickSound: false
    onIsSelectedChanged: if (isSelected && isAnimated) { pop.start(); leaves.play() }
    onIsShuffledChanged: if (isShuffled) shuffle.start()

    Behavior on turn {
        enabled: card.isAnimated

        SequentialAnimation {
            Wait { duration: card.isSelected ? 0 : 100 * Math.random() }
            NumberAnimation { duration: 300 }
        }
    }
    SequentialAnimation {
        id: pop

        NumberAnimation { target: body; property: "scale"; to: 1.5; duration: 150 }
        Wait { duration: 500 }
        NumberAnimation { target: body; property: "scale"; to: 1; duration: 150 }
    }
    SequentialAnimation {
        id: shuffle

        Wait { duration: 50 * Math.max(card.index, 0) }  // -1 as it leaves the table
        NumberAnimation { target: card; property: "away"; to: 1; duration: 200 }
        Wait { duration: 100 }
        NumberAnimation { target: card; property: "away"; to: 0; duration: 200 }
    }

    Item {
        id: body

        x: (card.shufflePoint.x - card.x - width / 2) * card.away ** 2
        y: (card.shufflePoint.y - card.y - height / 2) * card.away
        width: card.width
        height: card.height
        rotation: card.away * (card.index * 7 % 24 - 12)
        transform: Scale { origin.x: body.width / 2; xScale: Math.abs(Math.cos(card.turn * Math.PI / 180)) }

        Picture { anchors.fill: parent; visible: card.turn <= 90; art: "DailyBonus/CardBack" }
        Item {
            objectName: "face"
            anchors.fill: parent
            visible: card.turn > 90

            Picture { anchors.fill: parent; art: card.isSelected ? "DailyBonus/CardPicked" : "DailyBonus/CardFace" }
            Icon { anchors.horizontalCenter: parent.horizontalCenter; y: 66; size: 180; asset: card.reward.icon; opacity: card.isSelected ? 1 : 0.6 }
            ValueLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 266
                text: card.reward.amount
                size: Theme.headingSize
                color: card.isSelected ? Theme.ink : Theme.inkSoft
            }
            Picture { visible: card.isSelected; x: parent.width - 84; y: -16; art: "Icons/Check" }
        }
    }
    LeafBurst { id: leaves; anchors.fill: parent; reach: 420 }
}
