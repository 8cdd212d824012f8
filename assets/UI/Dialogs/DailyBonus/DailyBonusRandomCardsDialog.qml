import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

DailyBonusRandomCardsDialog {
    id: dialog

    readonly property bool isPicking: phase === DailyBonusRandomCardsDialog.Picking
    readonly property bool isOffering: phase === DailyBonusRandomCardsDialog.OfferingAgain
    readonly property bool isOver: phase === DailyBonusRandomCardsDialog.Over
    property bool wasTouched: false

    component Section: ColumnLayout {
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: Theme.gap
        opacity: visible ? 1 : 0

        Behavior on opacity { NumberAnimation { duration: Theme.slow } }
    }

    DialogCard {
        title: Loc.alize("daily_cards_header")
        closes: dialog.isOver || dialog.isOffering && !dialog.isSubscriber ? dialog : null

        Item {
            Layout.fillWidth: true
            implicitHeight: table.height + 2 * Theme.margin

            Grid {
                id: table
                anchors.centerIn: parent
                scale: dialog.isPicking ? 1.05 : 1  // there is no button below them yet
                columns: 3
                spacing: Theme.gap

                Behavior on scale { NumberAnimation { duration: Theme.normal } }
                Repeater {
                    objectName: "cards"
                    model: dialog.cards

                    DailyBonusRandomCard {
                        isAnimated: dialog.wasTouched
                        isShuffled: !isSelected && dialog.phase === DailyBonusRandomCardsDialog.Shuffling
                        shufflePoint: Qt.point(table.width / 2, table.height / 2)
                        onClicked: { dialog.wasTouched = true; dialog.OnCardTapped(index) }
                    }
                }
            }
        }
        Item {
            Layout.fillWidth: true
            implicitHeight: 270

            Section {
                objectName: "pickSection"
                visible: dialog.isPicking

                Heading { text: Loc.alize("daily_cards_pick") }
                Note { text: Loc.alize("daily_cards_pick_note") }
            }
            Section {
                visible: dialog.isOffering

                LabelFace { text: Loc.alize(dialog.isSubscriber ? "daily_cards_again_subscriber" : "daily_cards_again_ad") }
                TextButton {
                    objectName: "playAgainButton"
                    art: dialog.isSubscriber ? "" : "Icons/Video"
                    tone: dialog.isSubscriber ? Theme.go : Theme.calm
                    text: Loc.alize("daily_cards_again_button")
                    onClicked: { dialog.wasTouched = true; dialog.OnPlayAgainClicked() }
                }
            }
            Section {
                objectName: "overSection"
                visible: dialog.isOver

                Heading { text: Loc.alize("daily_cards_over") }
                Countdown { endsAt: dialog.nextDealAt; key: "daily_cards_next" }
            }
        }
    }
}
