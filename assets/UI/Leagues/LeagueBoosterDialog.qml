import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

LeagueBoosterDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("league_boost")
        closes: dialog

        LabelFace { text: Loc.alize("league_boost_body") }
        Repeater {
            objectName: "tiers"
            model: dialog.tiers

            ListRow {
                id: row

                required property int index
                required property string phase
                required property string percent
                required property string duration
                required property var price
                required property string lockedText
                required property string timeLeft

                tappable: false
                highlighted: phase === "Active"

                Picture { art: "Icons/LeagueBoost"; size: 170; opacity: row.phase === "Buy" || row.phase === "Active" ? 1 : 0.4 }
                ColumnLayout {
                    LineLabel { text: row.percent; display: true; size: Theme.titleSize }
                    LineLabel { text: row.duration; color: Theme.inkSoft; size: 40 }
                }
                PriceButton { objectName: "buyButton"; visible: row.phase === "Buy"; price: row.price; onClicked: dialog.OnBuyTapped(row.index) }
                Picture { visible: row.phase !== "Buy"; art: row.phase === "Active" ? "Icons/Clock" : row.phase === "Lock" ? "Icons/Lock" : "Icons/Check"; size: 72 }
                ValueLabel { objectName: "timeLeft"; visible: row.phase === "Active"; text: row.timeLeft; size: Theme.buttonSize }
                ColumnLayout {
                    visible: row.phase === "Lock"
                    Layout.fillWidth: false

                    RowLayout {
                        Layout.alignment: Qt.AlignHCenter
                        Icon { asset: row.price.icon; size: 56 }
                        ValueLabel { text: row.price.text; size: 44 }
                    }
                    Note { Layout.preferredWidth: 280; text: row.lockedText }
                }
            }
        }
    }
}
