import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

DebugAchievementsDialog {
    id: dialog

    PageFrame {
        title: "Achievements"
        closes: dialog

        header: Readout { objectName: "summary"; text: dialog.summary; size: Theme.textSize }

        ScrollingListView {
            objectName: "achievements"
            model: dialog.achievements

            delegate: ListRow {
                id: row

                required property int etid
                required property string etidText
                required property string nameText
                required property string descText
                required property string infoText
                required property string endsInTime
                required property bool isClaimable

                tappable: false
                highlighted: isClaimable

                ColumnLayout {
                    LineLabel { text: row.nameText }
                    Readout { text: row.etidText + "\n" + row.descText; color: Theme.inkSoft }
                    Readout { objectName: "infoText"; text: row.infoText }
                    Readout { visible: text; text: row.endsInTime }
                }
                ToolButton { objectName: "incScoreButton"; Layout.fillWidth: false; text: "Score"; tone: Theme.calm; onClicked: dialog.OnIncScore(row.etid) }
                ToolButton { objectName: "claimButton"; Layout.fillWidth: false; enabled: row.isClaimable; text: "Claim"; onClicked: dialog.OnClaim(row.etid) }
            }
        }
    }
}
