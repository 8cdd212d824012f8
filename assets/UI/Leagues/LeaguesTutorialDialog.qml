import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

LeagueTutorialDialog {
    id: dialog

    component Page: ColumnLayout {
        property string key
        default property alias pictures: pictureRow.data

        spacing: Theme.gap

        RowLayout { id: pictureRow; Layout.alignment: Qt.AlignCenter; Layout.minimumHeight: 400; spacing: 0 }
        Heading { text: Loc.alize(parent.key + "_title") }
        LabelFace { Layout.fillHeight: true; verticalAlignment: Text.AlignTop; text: Loc.alize(parent.key + "_body") }
    }

    MouseArea {
        anchors.fill: parent
        onClicked: mouse => { if (!card.contains(mapToItem(card, mouse.x, mouse.y))) dialog.OnEscapePressed() }
    }
    DialogCard {
        id: card
        title: Loc.alize("league_header")
        closes: dialog.canClose ? dialog : null

        PageCarousel {
            implicitHeight: 920
            shouldLoop: false
            onAllContentViewed: dialog.OnComplete()

            Page {
                key: "league_tutorial_group"

                Picture { art: "Hud/Leaderboard_Large"; size: 360 }
            }
            Page {
                key: "league_tutorial_climb"

                LeagueBadge { tierId: "Beginner1"; size: 220 }
                Picture { art: "Icons/Promotion"; rotation: 90; size: 70 }
                LeagueBadge { tierId: "Rookie1"; size: 260 }
                Picture { art: "Icons/Promotion"; rotation: 90; size: 70 }
                LeagueBadge { tierId: "Champion"; size: 320 }
            }
            Page {
                key: "league_tutorial_chests"

                Icon { asset: "UI/Leagues/Chests/Silver"; size: 270 }
                Icon { asset: "UI/Leagues/Chests/Gold_Open"; size: 380 }
                Icon { asset: "UI/Leagues/Chests/Bronze"; size: 270 }
            }
        }

        footer: TextButton { objectName: "continueButton"; visible: dialog.canClose; text: Loc.alize("league_continue"); onClicked: dialog.Close() }
    }
}
