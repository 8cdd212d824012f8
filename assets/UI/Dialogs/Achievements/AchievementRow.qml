import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

ListRow {
    id: row

    required property int etid
    required property string icon
    required property string name
    required property string description
    required property string progressText
    required property real progress
    required property var rewards
    required property bool isClaimable
    required property bool isComplete
    required property real endsAt

    signal claimed

    tappable: false
    highlighted: isClaimable

    Icon { visible: row.icon; asset: row.icon; size: 190 }
    ColumnLayout {
        spacing: Theme.smallGap / 2

        LabelFace { text: row.name; size: Theme.buttonSize; color: Theme.wood[2]; horizontalAlignment: Text.AlignLeft }
        Note { text: row.description; horizontalAlignment: Text.AlignLeft }
        ProgressBar {
            objectName: "progress"
            implicitWidth: 0
            value: row.progress
            text: row.progressText
            tone: row.progress < 1 ? Theme.gold : Theme.go
        }
        Countdown { visible: row.endsAt > 0; Layout.alignment: Qt.AlignLeft; endsAt: row.endsAt; key: "achievements_ends_in"; size: Theme.captionSize }
    }
    ColumnLayout {
        Layout.fillWidth: false
        Layout.preferredWidth: 300
        spacing: Theme.smallGap

        RewardRow { visible: !row.isComplete; rewards: row.rewards; tileSize: 136 }
        Loader {
            Layout.fillWidth: true
            active: row.isClaimable
            visible: active
            sourceComponent: TextButton { objectName: "claimButton"; text: Loc.alize("achievements_claim"); onClicked: row.claimed() }
        }
        Picture { objectName: "completeMark"; visible: row.isComplete; Layout.fillWidth: true; art: "Icons/Check"; size: 130 }
    }
}
