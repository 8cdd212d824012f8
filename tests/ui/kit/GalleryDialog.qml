import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

GalleryDialog {
    id: dialog

    DialogCard {
        title: "Wanderers"
        closes: dialog

        header: TabBar {
            objectName: "tabs"

            Tab { tabName: "list"; label: "Ranks"; contents: list }
            Tab { tabName: "grid"; label: "Faces"; contents: grid; Badge { count: 3 } }
            Tab { tabName: "goods"; label: "Goods"; contents: goods }
            Tab { tabName: "form"; art: "Icons/Settings"; contents: form }
        }

        ScrollingListView {
            id: list
            objectName: "wanderers"
            model: dialog.wanderers
            emptyText: "Nobody has come this way yet."

            delegate: ListRow {
                id: row

                required property int index
                required property string name
                required property string motto
                required property string portrait
                required property int score
                required property bool isFollowed

                highlighted: isFollowed
                onClicked: dialog.OnWandererClicked(index)

                Picture { art: row.portrait; size: 120 }
                ColumnLayout {
                    LineLabel { objectName: "name"; text: row.name }
                    Note { visible: text; text: row.motto; horizontalAlignment: Text.AlignLeft }
                }
                Badge { visible: row.index === 0; text: "New"; tone: Theme.go }
                ValueLabel { text: Format.Number(row.score) }
                Toggle { objectName: "follow"; checked: row.isFollowed; onToggled: isOn => dialog.OnFollowToggled(row.index, isOn) }
            }
        }
        ScrollingGridView {
            id: grid
            objectName: "faces"
            model: dialog.wanderers

            delegate: GridCell {
                id: cell

                required property int index
                required property string portrait

                onClicked: dialog.OnWandererClicked(index)

                Picture { art: cell.portrait; size: 190 }
                CardProgress { cards: 3 * cell.index; towerCards: 10; isMaxLevel: cell.index === 5; Layout.margins: Theme.smallGap }
            }
        }
        ScrollColumn {
            id: goods

            Heading { text: "A basket for the road" }
            RichLabel { markup: "Only <color=#FF2E65>today</color>, on <link=https://localhost/terms>these terms</link>."; opensLinks: true }
            RewardRow { objectName: "rewards"; rewards: dialog.rewards }
            Countdown { objectName: "countdown"; endsAt: dialog.endsAt; endedText: "Gone" }
            RowLayout {
                Layout.alignment: Qt.AlignCenter
                spacing: Theme.gap

                PriceButton { price: ({ kind: "video", text: "Free", icon: "Art/Icons/Video" }) }
                PriceButton { price: ({ kind: "money", text: "$4.99" }); Badge {} }
            }
            PageCarousel {
                implicitHeight: 460

                Picture { art: "Icons/Chest" }
                Picture { art: "Icons/Star" }
                Picture { art: "Icons/Heart" }
            }
        }
        ScrollColumn {
            id: form

            TextField { objectName: "nameField"; placeholderText: "Your name" }
            TextField { lines: 3; text: "We meet under the old oak at dusk, and we share our hammers." }
            DropDown { objectName: "language"; model: ["English", "Deutsch", "Français", "Español", "Italiano", "Português", "Svenska"] }
            Toggle { text: "Open to everybody"; checked: true }
            Toggle { text: "Remind me" }
            Slider { value: 0.6 }
            ProgressBar { value: 0.35; text: Format.Percent(value) }
            LoadingSpinner {}
        }

        footer: PriceButton {
            objectName: "buyButton"
            price: dialog.price
            onClicked: dialog.OnBuyClicked()
        }
    }
}
